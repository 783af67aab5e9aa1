using Engine;

namespace ZT4.Client;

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

	// If the game closes during the skill tutorial, the tutorial counts as completed.
	protected override void OnQuit()
	{
		if (Archive.GetGuidLevel() == GuidLevel.UsingSkill)
			Archive.SetGuidLevel(GuidLevel.UsingSkillOver);
	}
}
