using System.Numerics;

namespace ZT4.Client;

// In career mode, robot keepers learn on which side the player likes to shoot.
partial class VirtualClient
{
	const int LastLevelWithoutLearning = 2, FirstLevelWithFullLearning = 7;

	/// <summary>The maximum distance that a robot keeper moves towards the side on which they expect the shot, in centimetres.</summary>
	const float MaxSideStep = 80;

	/// <summary>How fast a robot keeper moves towards the side on which they expect the shot, in centimetres per second.</summary>
	const float StepSpeed = 120;

	/// <summary>
	/// How much a robot keeper's chance of a correct dive increases if they guessed the side of the shot before the kick, from 0 to 1.
	/// </summary>
	const float ExpectedShotBonus = 0.7f;

	/// <summary>The maximum chance that a robot keeper dives to the wrong side because they expected the shot there, from 0 to 1.</summary>
	const float WrongSideChance = 0.5f;

	readonly ShooterHabit habit = new();

	/// <summary>
	/// How well the keeper predicted the side of the last shot. 1 is a confident, correct prediction; -1 is a confident, wrong one.
	/// </summary>
	public float PredictionAccuracy { get; private set; }

	static float LearningRate
	{
		get
		{
			if (Game.Instance.GameType != GAME_TYPE.GAME_PVE)
				return 0;
			var level = PVEServer.Instance.CurrBaseLevel - LastLevelWithoutLearning;
			return Math.Clamp(level / (float)(FirstLevelWithFullLearning - LastLevelWithoutLearning), 0, 1);
		}
	}

	public void RecordGoal() => habit.RecordGoal();

	void UpdatePredictionAccuracy(Vector3 target)
	{
		PredictionAccuracy = LearningRate * habit.ExpectedSide * ShooterHabit.SideOf(target.Y);
		habit.RecordShot(target.Y);
	}

	/// <summary>
	/// In career mode, moves the robot keeper towards the side on which they expect the shot. The player can see this before shooting, and
	/// react to it.
	/// </summary>
	void StepToExpectedSide(Player keeper)
	{
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE || Ball.GetBall() is not { BallState: BallState.Ready } || !keeper.haveOperateChance
			|| keeper.GetAnimationCurrentClipId() is not (AnimationId.GkReady or AnimationId.GkMoveToLeft or AnimationId.GkMoveToRight))
			return;

		var position = keeper.GetPosition();
		var correction = LearningRate * habit.ExpectedSide * MaxSideStep - position.Y;
		var step = StepSpeed * Time.DeltaTimeS;
		var clip = MathF.Abs(correction) < step ? AnimationId.GkReady
			: correction > 0 ? AnimationId.GkMoveToRight : AnimationId.GkMoveToLeft;
		keeper.SetPosition(position with { Y = position.Y + Math.Clamp(correction, -step, step) });
		if (keeper.GetAnimationCurrentClipId() != clip)
			keeper.SetAnimationClip(clip);
	}
}
