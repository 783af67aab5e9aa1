using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Determines what the local player's keeper did wrong when the opponent scored. The advice after a defeat is based on it.
partial class VC_Keeping
{
	/// <summary>The minimum time that the keeper's hands need to reach the target of a dive, in milliseconds.</summary>
	const float MinDiveTime = 200;

	/// <summary>How long the keeper's hands stay at the target of a dive, in milliseconds.</summary>
	const float HoldTime = 200;

	/// <summary>
	/// The maximum distance between a late dive and the ball, in centimetres. If a late dive misses the ball by more than this, it counts as a
	/// dive to the wrong place.
	/// </summary>
	const float MisplacedDistance = 250;

	/// <summary>How far to the side the keeper can reach without diving, in centimetres.</summary>
	const float StandingReach = 70;

	/// <summary>The keeper's last dive, until the next shot is decided.</summary>
	/// <param name="StartTime">When the dive started, in milliseconds after the start of the round</param>
	/// <param name="Target">The target of the keeper's hands, in pitch coordinates</param>
	/// <param name="ReachTime">When the hands reach their target, in milliseconds after the start of the dive</param>
	/// <param name="LeaveTime">When the hands leave their target, in milliseconds after the start of the dive</param>
	readonly record struct Dive(uint StartTime, bool BeforeKick, Vector2 Target, float ReachTime, float LeaveTime);

	void RecordDive(SGKeepingParams dive)
	{
		if (!IsMine || FrameManager.Instance.Replaying)
			return;
		var (lateralDistance, time) = (dive.Touch[0], Player.DiveTime(dive));
		roundState.Dive = new(FrameManager.Instance.GetFrameTime(), ball!.LastShootTime == null,
			new(keeper.GetPosition().Y + lateralDistance, dive.Touch[1]),
			MathF.Abs(lateralDistance) < StandingReach ? MinDiveTime : MathF.Max(time, MinDiveTime), time + HoldTime);
	}

	/// <summary>
	/// If the shot went in, records what the keeper did wrong. Then forgets their dive, so that it isn't evaluated again for the next shot.
	/// </summary>
	void RecordMistake(Ball shotBall)
	{
		if (shotBall.BallResult == BallResult.Goal && !FrameManager.Instance.Replaying)
			Game.Session.KeeperMistakes.Add(FindMistake(shotBall));
		roundState.Dive = null;
	}

	KeeperMistake FindMistake(Ball shotBall)
	{
		if (shotBall.CollideBody || shotBall.CollideHand)
			return KeeperMistake.None;
		if (roundState.Dive is not { } dive)
			return KeeperMistake.StoodStill;
		var elapsed = FrameManager.Instance.GetFrameTime() - dive.StartTime;
		if (dive.BeforeKick || elapsed > dive.LeaveTime)
			return KeeperMistake.TooEarly;
		var distance = Vector2.Distance(dive.Target, new(shotBall.JudgedPosition.Y, shotBall.JudgedPosition.Z));
		return distance < MisplacedDistance && elapsed < dive.ReachTime ? KeeperMistake.TooLate : KeeperMistake.WrongPlace;
	}

	/// <summary>
	/// Counts a tap shortly after a goal as a late dive. Otherwise, the advice would say that the keeper didn't dive at all.
	/// </summary>
	void DetectLateDive()
	{
		const uint MaxDelay = 2500;
		if (HaveDived || Pointer.Phase != PointerPhase.Began || UIPointer.Hovered != null || FrameManager.Instance.Replaying
			|| ball is not { BallResult: BallResult.Goal, LastShootTime: { } kickTime }
			|| FrameManager.Instance.GetFrameTime() > kickTime + MaxDelay)
			return;
		if (Game.Session.KeeperMistakes is [.., KeeperMistake.StoodStill] mistakes)
			mistakes[^1] = KeeperMistake.TooLate;
	}
}
