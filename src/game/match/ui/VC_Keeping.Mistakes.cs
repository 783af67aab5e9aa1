using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// What was wrong with my keeper's dive when a ball has gone in. The advice after a defeat speaks of it.
partial class VC_Keeping
{
	/// <summary>Milliseconds that the quickest dive takes, and for which his hands stay where it led them.</summary>
	const float MinDiveTime = 200, HoldTime = 200;

	/// <summary>Game units beside the ball beyond which no haste would have helped, and to the side that he reaches without leaving his place.</summary>
	const float MisplacedDistance = 250, StandingReach = 70;

	/// <summary>A dive that no ball has answered yet.</summary>
	/// <param name="At">the round's time</param>
	/// <param name="Mark">where his hands were sent</param>
	/// <param name="From">milliseconds after which they save there</param>
	/// <param name="Until">and after which they are gone again</param>
	readonly record struct Dive(uint At, bool BeforeKick, Vector2 Mark, float From, float Until);

	void RecordDive(SGKeepingParams dive)
	{
		if (!IsMine || FrameManager.Instance.Replaying)
			return;
		var (side, time) = (dive.Touch[0], Player.DiveTime(dive));
		save.Dive = new(FrameManager.Instance.GetFrameTime(), ball!.LastShootTime == null, new(keeper.GetPosition().Y + side, dive.Touch[1]),
			MathF.Abs(side) < StandingReach ? MinDiveTime : MathF.Max(time, MinDiveTime), time + HoldTime);
	}

	/// <summary>Each ball is for one dive.</summary>
	void RecordMistake(Ball shot)
	{
		if (shot.BallResult == BallResult.Goal && !FrameManager.Instance.Replaying)
			Game.Session.KeeperMistakes.Add(FindMistake(shot));
		save.Dive = null;
	}

	KeeperMistake FindMistake(Ball shot)
	{
		if (shot.CollideBody || shot.CollideHand)
			return KeeperMistake.None;
		if (save.Dive is not { } dive)
			return KeeperMistake.StoodStill;
		var before = FrameManager.Instance.GetFrameTime() - dive.At;
		if (dive.BeforeKick || before > dive.Until)
			return KeeperMistake.TooEarly;
		var beside = Vector2.Distance(dive.Mark, new(shot.JudgedPosition.Y, shot.JudgedPosition.Z));
		return beside < MisplacedDistance && before < dive.From ? KeeperMistake.TooLate : KeeperMistake.WrongPlace;
	}

	/// <summary>Who touches when the ball has just gone in wanted to dive for it.</summary>
	void DetectLateDive()
	{
		const uint Late = 2500;
		if (HaveDived || Pointer.Phase != PointerPhase.Began || UIPointer.Over != null || FrameManager.Instance.Replaying
			|| ball is not { BallResult: BallResult.Goal, LastShootTime: { } kick } || FrameManager.Instance.GetFrameTime() > kick + Late)
			return;
		if (Game.Session.KeeperMistakes is [.., KeeperMistake.StoodStill] beaten)
			beaten[^1] = KeeperMistake.TooLate;
	}
}
