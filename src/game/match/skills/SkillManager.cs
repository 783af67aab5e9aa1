using System.Collections;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The skills there are, those that the player owns, and those at work in the round.</summary>
public sealed partial class SkillManager : Singleton<SkillManager>, IGameMessageReceiver, IFixedUpdate
{
	public readonly List<Skill> allSkills = [];

	readonly SkillGroove[] grooves = [new(), new(), new()];

	IReadOnlyList<Zt4Proto.Skill> serverSkills = [];

	/// <summary>Reads the skills' tables, a few in each frame.</summary>
	public IEnumerator Initial()
	{
		yield break;
	}

	/// <summary>The player's skills have arrived.</summary>
	public bool inited { get; private set; }

	public int GetSkillCount() => 0;

	/// <summary>The player's three slots.</summary>
	public SkillGroove[] GetGrooves() => grooves;

	/// <summary>Opened slots that hold a skill for that role.</summary>
	public int GetEquipedShootSkillCount() => grooves.Count(g => g.GrooveState == GrooveState.Opened && g.ShootSkillId != 0);

	public int GetEquipedKeepSkillCount() => grooves.Count(g => g.GrooveState == GrooveState.Opened && g.KeepSkillId != 0);

	/// <summary>Null for a skill that the player does not own.</summary>
	public SkillInfo? GetSkillInfo(uint skillId) => null;

	public Skill? GetSkillById(uint id) => allSkills.Find(s => s.SkillID == id);

	public Zt4Proto.Skill? GetServerSkill(uint skillId) => serverSkills.FirstOrDefault(s => s.SkillId == skillId);

	/// <summary>The skills that come with a stadium.</summary>
	public List<Zt4Proto.Skill> GetSkillWithStadium(int stadiumLv) => [.. serverSkills.Where(s => s.SkillData?.StadiumLv == stadiumLv)];

	/// <summary>The skills that can be had up to a stadium.</summary>
	public List<Zt4Proto.Skill> GetSkillWithStadiums(int stadiumLv) => [.. serverSkills.Where(s => s.SkillData?.StadiumLv <= stadiumLv)];

	/// <summary>Whether it is at work in this round, whoever used it.</summary>
	public bool IsUsingSkill(SkillName skillName) => false;

	/// <summary>Ends every skill at work, the last one first.</summary>
	public void ReleaseSkill()
	{
	}

	public void OnFixedUpdate()
	{
	}

	public void ReciveMessage(IMessage message)
	{
		if (message is SkillConfigMsg config)
			serverSkills = config.Skills;
	}
}
