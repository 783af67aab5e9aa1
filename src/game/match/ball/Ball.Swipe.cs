using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Converts a swipe to a shot. The end of the swipe is the target, its speed sets the power, and its curve bends the shot.
partial class Ball
{
	/// <summary>How far a finger or mouse can move and still count as resting, in pixels at a window scale of 1.</summary>
	const float JitterRadius = 4;

	readonly TouchRecord swipeStart = new(), swipeControl = new(), swipeEnd = new(), swipeTop = new();
	bool isSwipeArc, hasRememberedSwipe;

	/// <summary>Finds the start, the turning point and the end of a swipe.</summary>
	/// <param name="startsDownwards">Whether the swipe moved down first</param>
	/// <param name="isArcBall">Whether the swipe was curved</param>
	/// <returns>False if the swipe has fewer than two samples</returns>
	public bool GetSampledTouchPoints(List<TouchRecord>? touchTrack, ref bool startsDownwards, ref bool isArcBall, TouchRecord startTR,
		TouchRecord ctrlTR, TouchRecord endTR)
	{
		startTR.Reset();
		ctrlTR.Reset();
		endTR.Reset();
		if (touchTrack is not { Count: >= 2 })
			return false;

		TouchRecord first = touchTrack[0], last = touchTrack[^1], start = first;
		var minDistance = Player.GetShooterConfig<float>("MinCtrlDis") * Constants.CONTENT_SCALE;
		foreach (var sample in touchTrack)
			if (sample.Position - first.Position is var offset && offset.LengthSquared() > minDistance * minDistance)
			{
				startsDownwards = offset.Y > MathF.Abs(offset.X);
				break;
			}
		if (startsDownwards)
		{
			for (var i = 0; i < touchTrack.Count - 1; i++)
				if (touchTrack[i].posY > start.posY)
					start = touchTrack[i];
			if (touchTrack.IndexOf(last) <= touchTrack.IndexOf(start))
				Log.Error("no valid input\n");
		}

		var furthest = touchTrack[IndexOfFurthest(touchTrack, start, last, touchTrack.Count)];
		var bend = Rotations.Angle(new(furthest.Position - first.Position, 0), new(last.Position - first.Position, 0));
		isArcBall = !startsDownwards && bend > Player.GetShooterConfig<float>("ArcBallAngleThreadhold");
		startTR.CopyFrom(start);
		ctrlTR.CopyFrom(isArcBall ? furthest : touchTrack[Math.Min(CtrlTouch(touchTrack, start, last), touchTrack.Count - 1)]);
		endTR.CopyFrom(last);
		return true;
	}

	// Returns the index of the sample that is furthest from the line between two other samples, or 0 if all are on the line.
	static int IndexOfFurthest(List<TouchRecord> track, TouchRecord from, TouchRecord to, int end)
	{
		var line = to.Position - from.Position;
		var (best, maxDistance) = (0, 0f);
		for (var i = 1; i < end; i++)
			if (track[i].Position - from.Position is var offset
				&& MathF.Abs(line.X * offset.Y - line.Y * offset.X) is var distance && distance > maxDistance)
				(best, maxDistance) = (i, distance);
		return best;
	}

	/// <summary>Returns the index of the sample at which the swipe changed direction, or the number of samples if it was straight.</summary>
	public static int CtrlTouch(List<TouchRecord> touchTrack, TouchRecord first, TouchRecord last)
	{
		var from = touchTrack.IndexOf(first);
		return (touchTrack.IndexOf(last) - from) switch
		{
			<= 1 => touchTrack.Count,
			2 => from + 1,
			_ => IndexOfFurthest(touchTrack, first, last, touchTrack.Count - 1) is > 0 and var bend ? bend : touchTrack.Count,
		};
	}

	/// <summary>Calculates a shot from a swipe. If the swipe is invalid, returns false and leaves the shot's parameters unchanged.</summary>
	public bool CnvTouchsToSpeed(List<TouchRecord>? touchTrack, SShootingParams speed)
	{
		TouchRecord start = new(), ctrl = new(), end = new();
		bool startsDownwards = false, isArc = false;
		if (!GetSampledTouchPoints(touchTrack, ref startsDownwards, ref isArc, start, ctrl, end))
			return false;

		IgnorePauses(touchTrack!, start, end);
		return GetInitSpeedByAI(start, ctrl, end, touchTrack!.MinBy(static t => t.posY)!, speed, isArc);
	}

	// Ignores the time during which the finger or mouse rests at the start and the end of a swipe. Otherwise a short pause would reduce the
	// power.
	static void IgnorePauses(List<TouchRecord> track, TouchRecord start, TouchRecord end)
	{
		var reach = JitterRadius * Constants.CONTENT_SCALE;
		var firstMove = track.FindIndex(t => t.time > start.time && Vector2.Distance(t.Position, start.Position) > reach);
		var lastMove = track.FindLastIndex(t => Vector2.Distance(t.Position, end.Position) > reach);
		if (firstMove <= 0 || lastMove < firstMove)
			return;
		var (began, ended) = (track[firstMove - 1].time, track[lastMove + 1].time);
		start.SetTime(began);
		end.SetTime(ended);
	}

	/// <summary>Calculates a shot from the start, the turning point, the end and the highest point of a swipe.</summary>
	public bool GetInitSpeedByAI(TouchRecord start, TouchRecord ctrl, TouchRecord end, TouchRecord top, SShootingParams ret, bool isArcBall)
	{
		if (replayInput)
			LoadSwipe();
		else
			RememberSwipe(start, ctrl, end, top, isArcBall);
		if (GetBall() is not { } current
			|| SwipeShot.Of(swipeStart, swipeControl, swipeEnd, swipeTop, isSwipeArc, current.GetPosition()) is not { } shot)
			return false;

		(TouchSpeedFactor, Overhit) = (shot.Power, shot.Overhit);
		(ret.Strength, ret.Speed, ret.RotSpeed) = (shot.Power, 1, shot.Curl);
		if (shot.Rolls)
			ret.ForwardAcc = shot.ForwardAcc;
		SetDirection(ret, shot.StartVelocity);
		IsOnlyDropBall &= shot.Kind == SwipeKind.Drop;
		IsOnlyCurveBall &= shot.Kind == SwipeKind.Curve;
		IsOnlyStraightBall &= shot.Kind == SwipeKind.Straight;
		return true;
	}

	// The last swipe is saved, so that developers can repeat it after a restart.

	static readonly (string Key, Func<Ball, TouchRecord> Of)[] savedTouches =
	[
		("mystartTR", static b => b.swipeStart), ("myCtrlTR", static b => b.swipeControl),
		("myendTR", static b => b.swipeEnd), ("mytopTR", static b => b.swipeTop),
	];

	void RememberSwipe(TouchRecord start, TouchRecord ctrl, TouchRecord end, TouchRecord top, bool isArcBall)
	{
		swipeStart.CopyFrom(start);
		swipeControl.CopyFrom(ctrl);
		swipeEnd.CopyFrom(end);
		swipeTop.CopyFrom(top);
		(isSwipeArc, hasRememberedSwipe) = (isArcBall, true);
		foreach (var (key, getTouch) in savedTouches)
		{
			SavedSettings.Set(key + "X", getTouch(this).posX);
			SavedSettings.Set(key + "Y", getTouch(this).posY);
		}
		SavedSettings.Set("myisArcBall", isArcBall ? 1 : 0);
	}

	void LoadSwipe()
	{
		if (hasRememberedSwipe)
			return;
		foreach (var (key, getTouch) in savedTouches)
			getTouch(this).CopyFrom(new((ushort)SavedSettings.GetInt(key + "X"), (ushort)SavedSettings.GetInt(key + "Y"), 0));
		(isSwipeArc, hasRememberedSwipe) = (SavedSettings.GetInt("myisArcBall") == 1, true);
	}

	/// <summary>
	/// Returns the point on the ground or on the plane of the goal that the player sees at a touch position, in pitch coordinates.
	/// </summary>
	internal static Vector3? ProjectTouch(Vector2 touch, string? surfaceName = null) =>
		CameraManager.Instance?.ShootCamera is { } camera
			? HitSurface(camera.ScreenRay(touch with { Y = Screen.Height - touch.Y }), surfaceName) : null;

	/// <summary>Returns the point on the plane of the goal that the player sees at a touch position, in pitch coordinates.</summary>
	internal static Vector3? ProjectToGoalPlane(Vector2 touch) => ProjectTouch(touch, PlaneName);
}
