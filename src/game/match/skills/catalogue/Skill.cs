using Zt4Proto;

namespace ZT4.Client;

/// <summary>A skill: what it is called, who may use it, and the groups of mechanisms that it runs one after another.</summary>
public sealed partial class Skill : IFixedUpdate, IGameMessageReceiver
{
	int skillLevel;

	public int SkillID { get; init; }

	public string _nameId { get; init; } = "";

	public int MaxLevel { get; init; }
	public int Quality { get; init; }

	/// <summary>0 fits both roles, 1 the shooter, 2 the keeper.</summary>
	public int TurnType { get; init; }

	public string SkillIcon { get; init; } = "";

	/// <summary>A plain name, the same in every language.</summary>
	public string CName { get; init; } = "";

	public List<MechanismGroup> MechanismGroups { get; } = [];

	public string SkillName => _nameId.Length == 0 ? "" : TextManager.Instance[_nameId];

	/// <summary>The level at which it runs; 0 until it is first used.</summary>
	public int SkillLevel
	{
		get => skillLevel;
		set => skillLevel = Math.Max(1, Math.Min(value, MaxLevel));
	}

	public SkillType SkillType => TurnType is >= 0 and <= 2 ? (SkillType)TurnType : SkillType.Unknow;

	/// <summary>It comes from something worn and cannot be chosen.</summary>
	public bool IsItemSKill => SkillIcon.Length == 0;
}
