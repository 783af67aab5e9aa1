using Zt4Proto;

namespace ZT4.Client;

/// <summary>A skill: its name, the roles that can use it, and its effects on the match.</summary>
public sealed partial class Skill : IFixedUpdate, IGameMessageReceiver
{
	int skillLevel;

	public int SkillID { get; init; }

	public string _nameId { get; init; } = "";

	public int MaxLevel { get; init; }
	public int Quality { get; init; }

	/// <summary>The role that can use the skill: 0 for both roles, 1 for the shooter, 2 for the keeper.</summary>
	public int TurnType { get; init; }

	public string SkillIcon { get; init; } = "";

	/// <summary>An internal name of the skill that is the same in every language.</summary>
	public string CName { get; init; } = "";

	public List<MechanismGroup> MechanismGroups { get; } = [];

	public string SkillName => _nameId.Length == 0 ? "" : TextManager.Instance[_nameId];

	/// <summary>
	/// The level at which the skill is used in the match. It determines how strong the skill's effects are, and is 0 before the first use.
	/// </summary>
	public int SkillLevel
	{
		get => skillLevel;
		set => skillLevel = Math.Max(1, Math.Min(value, MaxLevel));
	}

	public SkillType SkillType => TurnType is >= 0 and <= 2 ? (SkillType)TurnType : SkillType.Unknow;

	/// <summary>Whether the skill belongs to a piece of equipment, so that players can't choose it.</summary>
	public bool IsItemSKill => SkillIcon.Length == 0;
}
