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

	// If the player closes the game during the skill tutorial, mark the tutorial as completed.
	protected override void OnQuit()
	{
		if (Archive.GetGuidLevel() == GuidLevel.UsingSkill)
			Archive.SetGuidLevel(GuidLevel.UsingSkillOver);
	}
}
