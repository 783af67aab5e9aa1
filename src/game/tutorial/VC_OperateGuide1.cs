/*
 * Lets the player's own shot stand at first, and overwrites it with fixed values once guidRound
 * exceeds AttemptsWithoutHelp.
 */
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The first exercise of the tutorial: a shot with any swipe.</summary>
public sealed class VC_OperateGuide1 : ShootingGuide
{
	protected override int ExerciseNumber => 1;

	protected override void Explain()
	{
		Tutorial.Say(GuideSever.Instance.ground1IsFarst ? Texts.HowToShoot : Texts.HowToShootHard, HintSlide);
		GuideSever.Instance.MarkSwipeExplained();
	}

	protected override void OnShooted(SShootingParams shot)
	{
		// A guidRound equal to the limit still returns here, so help starts one round later.
		if (guidRound <= AttemptsWithoutHelp)
			return;
		SetShot(shot, 1.2385057f, [0.9439862f, 0.12170888f, 0.30671975f]);
		shot.RotSpeed = 0;
	}
}
