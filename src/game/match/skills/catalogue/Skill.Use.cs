using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Runs a skill. Its groups of effects run one after the other. When the skill ends, their changes are undone.
partial class Skill
{
	Dictionary<string, object> myConfigSnapShoot = [], oppConfigSnapShoot = [];

	readonly HashSet<int> haveSendGroup = [];

	/// <summary>Which player used the skill, from the local client's point of view.</summary>
	public SkillUser SkillUser { get; set; }

	public void UseSkill()
	{
		myConfigSnapShoot = new(GameConfigurations.Instance.GetMyParameters());
		oppConfigSnapShoot = new(GameConfigurations.Instance.GetOppParameters());
		InitialAllSKillMecahism();
		ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgUseSkill));
	}

	public void InitialAllSKillMecahism()
	{
		foreach (var group in MechanismGroups)
			group.Restart();
	}

	/// <summary>
	/// Passes a match event to the skill, because effects can start with an event, such as the kick. The groups of effects run one after the
	/// other, so only the first unfinished group receives the event.
	/// </summary>
	public void ReciveMessage(IMessage message)
	{
		foreach (var group in MechanismGroups)
			if (!group.IsOver)
			{
				group.ReciveMessage(message);
				return;
			}
	}

	public void OnFixedUpdate()
	{
		foreach (var group in MechanismGroups)
			group.OnFixedUpdate();
		for (var i = 1; i < MechanismGroups.Count; i++)
			if (MechanismGroups[i - 1].IsOver && !MechanismGroups[i].IsOver && haveSendGroup.Add(i))
				MechanismGroups[i].ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgUseSkill));
	}

	public void Revert()
	{
		for (var i = MechanismGroups.Count - 1; i >= 0; i--)
			MechanismGroups[i].Revert();
		GameConfigurations.Instance.SetMyConfigs(myConfigSnapShoot);
		GameConfigurations.Instance.SetOppConfigs(oppConfigSnapShoot);
		haveSendGroup.Clear();
	}

	public void ApplyDefaultUseSkillEffect() => SkillManager.ShowStartEffect(Player.GetMyPlayer());
}
