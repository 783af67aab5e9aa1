using Engine;
using Zt4Proto;
using static ZT4.Client.GoalResultText;

namespace ZT4.Client;

// Reacts to the result of a shot with a text, the crowd's sounds and both players' animations.
public sealed partial class VC_Shooting7
{
	/// <summary>How long the ball needs from the goal line to the net, in seconds.</summary>
	const float NetDelay = 0.25f;

	/// <summary>How long after the result text the crowd reacts, in seconds.</summary>
	const float CrowdDelay = 0.08f;

	/// <summary>How long after the result of the shot the players react, in seconds.</summary>
	const float PlayerDelay = 0.25f;

	/// <summary>The duration of the blend into a player's reaction animation, as a share of that animation's length.</summary>
	const float TransitionShare = 0.12f;

	/// <summary>
	/// The share of a reaction animation that is skipped at its start, from 0 to 1. This way, the players react immediately.
	/// </summary>
	const float AnimationStart = 0.08f;

	/// <summary>
	/// The maximum time that the client waits for the ball to reach the goal before it shows the result of the shot, in logic frames. In a
	/// match between two human players, the result can arrive earlier than the ball.
	/// </summary>
	const int MaxWaitFrames = 30;

	/// <summary>
	/// If the ball was stopped further from the goal line than this, in centimetres, it has hit an obstacle, not a post or the bar.
	/// </summary>
	const float MaxGoalLineDistance = 100;

	void ReactWhenBallArrives()
	{
		var isFlying = ball is { BallState: not BallState.Ready, BallResult: BallResult.Unknow };
		if (roundState.PendingResult != null && !(isFlying && ++roundState.WaitedFrames < MaxWaitFrames))
			React(roundState.PendingResult);
	}

	void React(RoundFinishedMsg round)
	{
		(roundState.PendingResult, roundState.WaitedFrames) = (null, 0);
		// The tutorial has already shown the reactions to this shot, and starts the next exercise itself, so there is nothing left to do here.
		if (Game.GameType == GAME_TYPE.GAME_GUID)
			return;
		React(round.RoundRet.IsGoal);
		After(NetDelay, ReportGoalForTasks);
		After(Player.GetShooterConfig<float>("STResultDelay") / Constants.SecondToMs, () => EndRound(round));
	}

	void React(bool scored)
	{
		if (IsMine && scored && Application.HardwareQuality() != HardwareQuality.Low)
			ShowGoalFireworks(true);
		var delay = scored ? NetDelay : 0;
		After(delay, () => ShowResultText(scored));
		After(delay + CrowdDelay, () => PlayCrowdReaction(scored));
		After(PlayerDelay, () => PlayPlayerReactions(scored));
	}

	/// <summary>Reacts to a shot in the tutorial. A goal that doesn't meet the exercise's task gets a red cross.</summary>
	void ReactToPractice(bool passed, bool scored)
	{
		if (IsMine && scored && !passed)
			Show("RedCross", true);
		else
			React(scored);
	}

	void PlayCrowdReaction(bool scored)
	{
		// A ball that misses the goal hits the advertising boards, so play that sound.
		if (!scored && !ball!.CollideKeeper)
			SoundsManger.Instance.Play(SoundID.Ball_Hit_Board);
		SpectatorManager.React(isGoodNews: IsMine == scored);
	}

	void PlayPlayerReactions(bool scored)
	{
		var reaction = !scored ? AnimationId.PlayerRoundLose01
			: Chance.Visual.Next(2) == 0 ? AnimationId.StRoundWin07
			: AnimationId.StRoundWin02;
		shooter.CrossFaceClip(reaction, TransitionShare, AnimationStart);
		if (keeper.GetAnimationCurrentClipId() is not (AnimationId.GkReady or AnimationId.GkShortJumpWB))
			return;
		PlayKeeperReaction(keeper, scored);
		// Ignore further input. Otherwise a late swipe could interrupt the keeper's reaction with a dive.
		keeper.SetCanOperate(false);
	}

	/// <summary>
	/// Plays the keeper's reaction to a goal or a failed shot. There's a separate animation for a keeper who has caught the ball. Only call
	/// this method if the keeper is on their feet.
	/// </summary>
	internal static void PlayKeeperReaction(Player keeper, bool beaten)
	{
		var reaction = beaten ? AnimationId.PlayerRoundLose01
			: Ball.GetBall() is { BallState: BallState.BeHold } ? AnimationId.GkRoundWin04
			: AnimationId.GkRoundWin03;
		keeper.CrossFaceClip(reaction, TransitionShare, AnimationStart);
	}

	GoalResult GetGoalResult(bool scored) => (IsMine, scored) switch
	{
		(true, true) => GoalResult.Goal,
		(true, false) => roundState.TimeIsUp ? GoalResult.TooSlow : GetMissResult(ball!),
		(false, true) => ball!.CollideBody ? GoalResult.Slipped : GoalResult.OhNo,
		_ => GetMissResult(ball!) switch
		{
			GoalResult.Saved => GoalResult.GreatSave,
			GoalResult.Post => GoalResult.LuckyPost,
			GoalResult.Bar => GoalResult.LuckyBar,
			_ => GoalResult.Out,
		},
	};

	/// <summary>
	/// Returns why a shot didn't score: it was saved, hit a post or the bar, or missed the goal. A shot that was stopped by an obstacle counts
	/// as saved.
	/// </summary>
	public static GoalResult GetMissResult(Ball ball)
	{
		var hitObstacle = ball.CollideKeeper && ball.JudgedPosition.X < ZT4.Client.Goal.GetGoal()!.GetPlaneX() - MaxGoalLineDistance;
		if (ball.CollideBody || hitObstacle || ball.BallResult == BallResult.Goal)
			return GoalResult.Saved;
		var (ballPosition, goalBounds) = (CoordinateSysExt.ToEngineVector3(ball.JudgedPosition), ZT4.Client.Goal.GetGoal()!.GoalBounds);
		var aboveBar = ballPosition.Y - goalBounds.Max.Y;
		var besidePost = MathF.Max(goalBounds.Min.X - ballPosition.X, ballPosition.X - goalBounds.Max.X);
		if (ball.CollideKeeper)
			return aboveBar > besidePost ? GoalResult.Bar : GoalResult.Post;
		return aboveBar > MathF.Max(besidePost, 0) ? GoalResult.High : GoalResult.Wide;
	}
}
