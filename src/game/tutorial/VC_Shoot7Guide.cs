using Zt4Proto;

namespace ZT4.Client;

/// <summary>The hint for the player's first shot in a practice match. The player has to shoot straight.</summary>
public class VC_Shoot7Guide : ShootingGuide
{
	protected override int ExerciseNumber => 0;

	/// <summary>How many shots the player has already taken in the practice match when this hint appears.</summary>
	protected virtual int PreviousShots => 0;

	Player? keeper;

	public override GuideType GetGuideType() => GuideType.ShootGuide;

	public override bool NeedInitial =>
		Tutorial.IsPracticeMatch && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING
			&& Game.Instance.GetMyRoundResult().Count == PreviousShots;

	protected override void Explain() => Tutorial.Say(Texts.HowToShootHard, HintSlide);

	public override bool PreProcessGesture(List<TouchRecord> touches) => !IsDip(touches) && !IsCurl(touches);

	protected override void OnShooted(SShootingParams shot)
	{
		SetShot(shot, 1, [0.89189714f, -0.12460411f, 0.41482085f]);
		shot.RotSpeed = 0;
	}

	/// <summary>A dive in the wrong direction, so that the keeper never saves the player's practice shots.</summary>
	static SGKeepingParams DivePastBall =>
		new() { Velocity = { 0, 0.081443086f, 0.081443086f }, Direction = { 0, 138.90953f, 58.26977f }, Touch = { 143.79915f, 60.32087f } };

	protected override void StartExercise()
	{
		base.StartExercise();
		keeper = GetKeeper();
		keeper.OnKeeping += ReplaceDive;
	}

	protected override void EndExercise()
	{
		base.EndExercise();
		keeper?.OnKeeping -= ReplaceDive;
	}

	void ReplaceDive(SGKeepingParams? dive)
	{
		dive?.Velocity.Clear();
		dive?.Direction.Clear();
		dive?.Touch.Clear();
		dive?.IsShortJump = false;
		dive?.MergeFrom(DivePastBall);
	}
}
