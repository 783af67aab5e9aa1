using Engine;

namespace ZT4.Client;

/// <summary>Drives what is neither view nor match, once a rendered frame.</summary>
public sealed class Updater : Component
{
	protected override void OnStarted()
	{
		Tips.Instance.ReadSkillTips();
		Tips.Instance.ReadCostumePartTips();
	}

	protected override void OnUpdate()
	{
		ChestManager.Instance.Update(Clock.Delta);
		AdsManager.Instance.Update();
	}

	// Who closes the game in the middle of the skill guide has seen enough of it.
	protected override void OnQuit()
	{
		if (Archive.GetGuidLevel() == GuidLevel.UsingSkill)
			Archive.SetGuidLevel(GuidLevel.UsingSkillOver);
	}
}
