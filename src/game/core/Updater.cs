using Engine;

namespace ZT4.Client;

/// <summary>Updates the managers that need it in every rendered frame.</summary>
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
