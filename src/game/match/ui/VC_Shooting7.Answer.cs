using Engine;
using Zt4Proto;
using static ZT4.Client.GoalResultText;

namespace ZT4.Client;

// The kick is decided: word, crowd and both players answer in the same breath.
public sealed partial class VC_Shooting7
{
	/// <summary>Seconds from the goal line to the net, where a goal is felt.</summary>
	const float NetDelay = 0.25f;

	/// <summary>Seconds from what the people see to their roar or groan.</summary>
	const float CrowdDelay = 0.08f;

	/// <summary>Seconds after which a player has understood.</summary>
	const float PlayerDelay = 0.25f;

	/// <summary>Share of the new clip in which a player changes into it.</summary>
	const float TransitionShare = 0.12f;

	/// <summary>Share of the new clip that is left out: nobody waits to see him gather for a leap.</summary>
	const float AnimationStart = 0.08f;

	/// <summary>Logic frames that a result waits at most for its ball: between two people it can be here first.</summary>
	const int MaxWaitFrames = 30;

	/// <summary>Game units before the goal line from which on a ball has met posts or bar: one that was stopped earlier has met what a skill put there.</summary>
	const float MaxFrameDistance = 100;

	void ReactWhenBallArrives()
	{
		// What follows makes garbage, which no frame without a decision may pay for.
		if (kick.PendingResult != null && !(ball is { BallState: not BallState.Ready, BallResult: BallResult.Unknow } && ++kick.WaitedFrames < MaxWaitFrames))
			React(kick.PendingResult);
	}

	void React(RoundFinishedMsg round)
	{
		(kick.PendingResult, kick.WaitedFrames) = (null, 0);
		// A practice was answered when its ball was judged; its result comes with the next one.
		if (Game.GameType == GAME_TYPE.GAME_GUID)
			return;
		React(round.RoundRet.IsGoal);
		After(NetDelay, CountForTasks);
		After(Player.GetShooterConfig<float>("STResultDelay") / Constants.SecondToMs, () => EndRound(round));
	}

	void React(bool scored)
	{
		if (IsMine && scored && Application.HardwareQuality() != HardwareQuality.Low)
			ShowGoalFireworks(true);
		var seen = scored ? NetDelay : 0;
		After(seen, () => ShowResultText(scored));
		After(seen + CrowdDelay, () => PlayCrowdReaction(scored));
		After(PlayerDelay, () => PlayPlayerReactions(scored));
	}

	/// <summary>The first goal of his life gets what every goal gets; one that was not what he should practise gets a cross.</summary>
	void ReactToPractice(bool passed, bool scored)
	{
		if (IsMine && scored && !passed)
			Show("RedCross", true);
		else
			React(scored);
	}

	void PlayCrowdReaction(bool scored)
	{
		// What flew past the goal ends at the boards.
		if (!scored && !ball!.CollideKeeper)
			SoundsManger.Instance.Play(SoundID.Ball_Hit_Board);
		SpectatorManager.React(glad: IsMine == scored);
	}

	void PlayPlayerReactions(bool scored)
	{
		shooter.CrossFaceClip(scored ? Chance.Visual.Next(2) == 0 ? AnimationId.StRoundWin07 : AnimationId.StRoundWin02 : AnimationId.PlayerRoundLose01, TransitionShare, AnimationStart);
		if (keeper.GetAnimationCurrentClipId() is not (AnimationId.GkReady or AnimationId.GkShortJumpWB))
			return;
		PlayKeeperReaction(keeper, scored);
		// Else a swipe that comes too late would let him leap out of his grief.
		keeper.SetOperateChance(false);
	}

	/// <summary>A keeper who lies on the grass stays there; one on his feet shows what he feels, or what he has caught, so that one sees it from behind.</summary>
	internal static void PlayKeeperReaction(Player keeper, bool beaten) =>
		keeper.CrossFaceClip(beaten ? AnimationId.PlayerRoundLose01 : Ball.GetBall() is { BallState: BallState.BeHold } ? AnimationId.GkRoundWin04 : AnimationId.GkRoundWin03, TransitionShare, AnimationStart);

	GoalResult GetResultText(bool scored) => (IsMine, scored) switch
	{
		(true, true) => GoalResult.Goal,
		(true, false) => kick.TimeIsUp ? GoalResult.TooSlow : WhyNoGoal(ball!),
		(false, true) => ball!.CollideBody ? GoalResult.Slipped : GoalResult.OhNo,
		_ => WhyNoGoal(ball!) switch
		{
			GoalResult.Saved => GoalResult.GreatSave,
			GoalResult.Post => GoalResult.LuckyPost,
			GoalResult.Bar => GoalResult.LuckyBar,
			_ => GoalResult.Out,
		},
	};

	public static GoalResult WhyNoGoal(Ball ball)
	{
		var barred = ball.CollideKeeper && ball.JudgedPosition.X < ZT4.Client.Goal.GetGoal()!.GetPlaneX() - MaxFrameDistance;
		if (ball.CollideBody || barred || ball.BallResult == BallResult.Goal)
			return GoalResult.Saved;
		var (at, mouth) = (CoordinateSysExt.ToEngineVector3(ball.JudgedPosition), ZT4.Client.Goal.GetGoal()!.GoalBounds);
		var (above, aside) = (at.Y - mouth.Max.Y, MathF.Max(mouth.Min.X - at.X, at.X - mouth.Max.X));
		if (ball.CollideKeeper)
			return above > aside ? GoalResult.Bar : GoalResult.Post;
		return above > MathF.Max(aside, 0) ? GoalResult.High : GoalResult.Wide;
	}
}
