using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// One use: its groups run one after another, and at the end everything is as it was.
partial class Skill
{
	Dictionary<string, object> myConfigSnapShoot = [], oppConfigSnapShoot = [];

	/// <summary>Groups that have been told to begin.</summary>
	readonly HashSet<int> haveSendGroup = [];

	/// <summary>Whose use it is, seen from this machine.</summary>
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

	/// <summary>Only the first group that is not over hears anything.</summary>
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
