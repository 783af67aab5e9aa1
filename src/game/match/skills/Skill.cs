namespace ZT4.Client;

/// <summary>A skill of the catalogue.</summary>
public sealed partial class Skill
{
	public int SkillID;

	public SkillName SkillName => (SkillName)SkillID;

	/// <summary>0 fits both roles, 1 the shooter, 2 the keeper.</summary>
	public int TurnType;

	public string SkillIcon = "";

	/// <summary>It comes from something worn and cannot be chosen.</summary>
	public bool IsItemSKill => SkillIcon == "";
}
