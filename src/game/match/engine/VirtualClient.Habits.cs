using System.Numerics;

namespace ZT4.Client;

// A career keeper who learns where the player likes to shoot.
partial class VirtualClient
{
	/// <summary>Levels up to which he learns nothing, and after which he learns all.</summary>
	const int LastLevelWithoutLearning = 2, FirstLevelWithFullLearning = 7;

	/// <summary>Game units by which he steps aside when he is sure, and those in a second.</summary>
	const float MaxSideStep = 80, StepSpeed = 120;

	/// <summary>How much better he reads a shot that he expected, and how often he leaps the wrong way when it goes to the other side.</summary>
	const float ExpectedShotBonus = 0.7f, WrongSideChance = 0.5f;

	readonly ShooterHabit habit = new();

	/// <summary>How well he foresaw the side of the last shot: 1 when he was sure of it, -1 when he was sure of the other.</summary>
	public float PredictionAccuracy { get; private set; }

	static float LearningRate => Game.Instance.GameType == GAME_TYPE.GAME_PVE
		? Math.Clamp((PVEServer.Instance.CurrBaseLevel - LastLevelWithoutLearning) / (float)(FirstLevelWithFullLearning - LastLevelWithoutLearning), 0, 1) : 0;

	public void NoteGoal() => habit.NoteGoal();

	void PredictSide(Vector3 target)
	{
		PredictionAccuracy = LearningRate * habit.ExpectedSide * ShooterHabit.SideOf(target.Y);
		habit.NoteShot(target.Y);
	}

	/// <summary>Who is sure shows it: he covers that side more, as long as the ball lies there.</summary>
	void StepToExpectedSide(Player keeper)
	{
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE || Ball.GetBall() is not { BallState: BallState.Ready } || !keeper.haveOperateChance
			|| keeper.GetAnimationCurrentClipId() is not (AnimationId.GkReady or AnimationId.GkMoveToLeft or AnimationId.GkMoveToRight))
			return;

		var at = keeper.GetPosition();
		var way = LearningRate * habit.ExpectedSide * MaxSideStep - at.Y;
		var step = StepSpeed * Time.DeltaTimeS;
		var clip = MathF.Abs(way) < step ? AnimationId.GkReady : way > 0 ? AnimationId.GkMoveToRight : AnimationId.GkMoveToLeft;
		keeper.SetPosition(at with { Y = at.Y + Math.Clamp(way, -step, step) });
		if (keeper.GetAnimationCurrentClipId() != clip)
			keeper.SetAnimationClip(clip);
	}
}
