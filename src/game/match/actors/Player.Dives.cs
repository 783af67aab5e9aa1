using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Calculates and starts the keeper's dives.
partial class Player
{
	const string PlaneName = "GoalPlane", PlaneLayer = "KeeperCamera";

	/// <summary>
	/// The length of the ray from the keeper's camera through the tapped point on the screen, in metres. It must be long enough to reach the
	/// goal.
	/// </summary>
	const float TapRayLength = 30;

	static SGKeepingParams EmptyDive() => new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };

	/// <summary>Dives to the point in the goal that the player has tapped.</summary>
	/// <param name="screenPos">The position of the tap, in pixels from the bottom left</param>
	public void DiveByClick(Vector2 screenPos)
	{
		var touch = FlipY(screenPos);
		SendDive([touch, touch]);
	}

	static Vector2 FlipY(Vector2 screenPos) => screenPos with { Y = Screen.Height - screenPos.Y };

	SGKeepingParams SendDive(List<Vector2> touch)
	{
		var paras = EmptyDive();
		CnvTouchPointToDiveParams(touch, paras);
		Game.Instance.SendExternalMsg(new SyncGKeepingCmdMsg { KeepParams = paras });
		return paras;
	}

	/// <summary>Dives in the direction of a swipe. The swipe only counts from its first point near the keeper.</summary>
	public void DiveByTouch(List<Vector2>? points)
	{
		if (points == null || KeeperCamera is not { } camera)
			return;
		var keeper = camera.WorldToScreen(Node.Position);
		var keeperPosition = FlipY(new(keeper.X, keeper.Y));
		var first = points.FindIndex(p => IsNearKeeper(FlipY(p)));
		if (first < 0 || first == points.Count - 1)
			return;
		DataCenter.Instance.AddMyTiredness(DiveTiredness(SendDive([FlipY(points[first]), FlipY(points[^1])])));

		bool IsNearKeeper(Vector2 touch) =>
			MathF.Abs(touch.X - keeperPosition.X) <= Screen.Width / 4f && touch.Y <= keeperPosition.Y
			&& touch.Y >= keeperPosition.Y - Screen.Height / 2f;
	}

	/// <summary>Starts a dive immediately.</summary>
	public void DiveByParas(SGKeepingParams? keepingParas)
	{
		var jump = new KeeperJumpMsg { KeepParas = keepingParas, Scale = 1 };
		OnKeeping?.Invoke(keepingParas);
		MessageDispatcher.Instance.DispatchMessage(jump);
		haveOperateChance = false;
		if (keepingParas is { Velocity.Count: > 0 } && GetOppPlayer()?.IsRobot == true)
			DataCenter.Instance.AddOppTiredness(DiveTiredness(keepingParas));
	}

	static float DiveTiredness(SGKeepingParams dive)
	{
		var maxSpeed = GetKeeperConfig<float>("Att_GKLeaping_Max");
		return GetKeeperConfig<float>("TiredValueLeapFactor") * dive.Velocity.Sum(static v => v * v) / (maxSpeed * maxSpeed);
	}

	// Conversion from screen positions to points in the goal

	static Camera? KeeperCamera => CameraManager.Instance?.KeeperCamera;

	static Vector3? OnGoalPlane(Vector2 touch) => ProjectToGoal(FlipY(touch));

	/// <summary>Converts a position on the screen to the point that the player sees there in the plane of the goal.</summary>
	/// <param name="screenPos">The screen position, in pixels from the bottom left</param>
	public static Vector3? ProjectToGoal(Vector2 screenPos)
	{
		if (KeeperCamera is { } camera)
			foreach (var hit in RayCast.All(camera.ScreenRay(screenPos), TapRayLength, PlaneLayer))
				if (hit.Node.Name == PlaneName)
					return CoordinateSysExt.ToMyVector3(hit.Point);
		return null;
	}

	/// <param name="touch">The touch positions, in pixels from the top left</param>
	public void CnvTouchPointToDiveParams(List<Vector2> touch, SGKeepingParams paras)
	{
		var keeper = GetKeeper()!.GetPosition();
		var start = keeper;
		if (touch[0] != touch[^1])
		{
			if (OnGoalPlane(touch[0]) is { } hit)
				start = hit;
			else
				Log.Error($"cant click goal plane,current tcouch pos:{touch[0].X},{touch[0].Y},{Screen.Height}");
		}
		var end = OnGoalPlane(touch[^1]) ?? keeper + new Vector3(0, 0, Constants.COORDINATE_SCALE);
		GetDiveParams(keeper + (end - start) * GetKeeperConfig<float>("Att_LeapingScale"), paras, out _);
	}

	// Calculation of dives

	/// <summary>Calculates a human keeper's dive to a point in the goal.</summary>
	/// <param name="time">How long the dive takes, in milliseconds</param>
	public void GetDiveParams(Vector3 touch3D, SGKeepingParams ret, out float time)
	{
		var keeper = GetKeeper()!;
		var (from, gravity, shortJumpReach) = (keeper.GetPosition(), keeper.GetGravity(), GetKeeperConfig<float>("ShortJumpWidth") / 2);
		var lateralDistance = touch3D.Y - from.Y;
		ret.IsShortJump = touch3D.Z < GetKeeperConfig<float>("GKStandingHeight") && MathF.Abs(lateralDistance) < shortJumpReach;
		if (ret.IsShortJump)
		{
			ShortJump(lateralDistance, touch3D.Z, gravity, ret, out time);
			return;
		}

		var target = ClampToReach(MoveTargetInwards(touch3D, shortJumpReach), from, out _) with { X = from.X };
		SetTouch(ret, target.Y - from.Y, target.Z);
		var offset = target - from;
		// The body doesn't need to reach the target, because the arms cover the remaining distance.
		var body = target - offset * (ArmReach(offset.Length(), shortJumpReach) / offset.Length());
		var jump = body - from;
		var speed = JumpVelocity(jump.ResetZ().Length(), jump.Z, gravity, out time);
		SetVector(ret.Velocity, new(0, jump.Y / jump.ResetZ().Length() * speed.X, speed.Y));
		SetVector(ret.Direction, target - body);
	}

	/// <summary>Returns how long a human player's dive takes to reach its target, in milliseconds.</summary>
	public static float DiveTime(SGKeepingParams dive) => dive.Velocity[1] != 0 ? MathF.Abs((dive.Touch[0] - dive.Direction[1]) / dive.Velocity[1])
		: dive.Velocity[2] / GetKeeper()!.GetGravity();

	static void ShortJump(float lateralDistance, float height, float gravity, SGKeepingParams ret, out float time)
	{
		const float FarStepDistance = 90, ExtraTime = 50;
		time = (MathF.Abs(lateralDistance) > FarStepDistance ? ExtraTime : -ExtraTime)
			+ 2 * MathF.Sqrt(ZT4.Client.Ball.BallRadius / gravity);
		SetVector(ret.Velocity, new(0, lateralDistance / time, gravity * time / 2));
		SetVector(ret.Direction, Vector3.UnitZ);
		SetTouch(ret, lateralDistance, height);
	}

	// Moves the target of a human player's dive slightly towards the centre of the goal. Human players usually aim too far to the outside.
	// Without this correction, the keeper's hands would end up beside the ball instead of behind it.
	static Vector3 MoveTargetInwards(Vector3 target, float shortJumpReach)
	{
		const float InwardShift = 50;
		if (MathF.Abs(target.Y) <= shortJumpReach)
			return target;
		var horizontal = target.ResetX();
		return target.Z > 0 ? target - horizontal * (InwardShift / horizontal.Length()) : target with { Z = target.Z - InwardShift };
	}

	static Vector3 ClampToReach(Vector3 target, Vector3 from, out bool clamped)
	{
		var scale = GetKeeperConfig<float>("Att_LeapingScale");
		float minHeight = GetKeeperConfig<float>("GKTargetMinY"), maxHeight = scale * GetKeeperConfig<float>("GKTargetMaxY");
		float minY = from.Y + scale * GetKeeperConfig<float>("GKTargetMinX"),
			maxY = from.Y + scale * GetKeeperConfig<float>("GKTargetMaxX");
		clamped = target.Y < minY || target.Y > maxY;
		return target with { Y = Math.Clamp(target.Y, minY, maxY), Z = Math.Clamp(target.Z, minHeight, Math.Max(minHeight, maxHeight)) };
	}

	static float ArmReach(float distance, float shortJumpReach)
	{
		var stretchedReach = GetKeeperConfig<float>("GKSpreadHeight");
		var bentReach = Math.Min(shortJumpReach, stretchedReach);
		var maxDistance = Goal.GetGoal() is { } goal ? (goal.MaxEdge - goal.MinEdge).ResetX().Length() / 2 : float.MaxValue;
		var reach = distance <= bentReach ? bentReach
			: distance < maxDistance ? bentReach + (stretchedReach - bentReach) * (distance - bentReach) / (maxDistance - bentReach)
			: stretchedReach;
		return reach > distance ? distance / 2 : reach;
	}

	/// <summary>Calculates a robot keeper's dive to a point in the goal.</summary>
	/// <param name="clamped">Whether the point is too far to the side for the keeper</param>
	public void GetDiveParams2(Vector3 touch3D, SGKeepingParams ret, out float time, out bool clamped)
	{
		const float BodyOffset = 133, MaxLowBodyOffset = 172, SideShift = 25.8f, MinDistanceForSideShift = 100, MinJumpHeight = 40,
			LowBall = 1.5f * ZT4.Client.Ball.BallRadius;
		var keeper = GetKeeper()!;
		var (from, gravity, shortJumpReach) = (keeper.GetPosition(), keeper.GetGravity(), GetKeeperConfig<float>("ShortJumpWidth") / 2);
		clamped = false;
		if (!float.IsFinite(touch3D.LengthSquared()))
			Log.Error($"touch3D x: {touch3D}");

		var lateralDistance = touch3D.Y - from.Y;
		ret.IsShortJump = MathF.Abs(lateralDistance) < shortJumpReach && touch3D.Z < GetKeeperConfig<float>("GKStandingHeight");
		if (ret.IsShortJump)
		{
			if (Constants.UseAIMoveMode)
				keeper.StepOrSquat(lateralDistance, touch3D.Z, ret, out time);
			else
				ShortJump(lateralDistance, touch3D.Z, gravity, ret, out time);
			return;
		}

		var (feet, target) = (from.ResetZ(), ClampToReach(touch3D, from, out clamped) with { X = from.X });
		SetTouch(ret, target.Y - from.Y, target.Z);
		var takeoff = PST_GK_DivingTakeoff.TouchToLongJumpAniId(target.Y - from.Y, target.Z);
		var isLow = takeoff != AnimationId.GkTakeoff90 && target.Z <= LowBall;
		var offset = target - feet;
		var body = target - offset * ((isLow ? Math.Min(offset.Length() - 3, MaxLowBodyOffset) : BodyOffset) / offset.Length());
		if (!isLow && MathF.Abs(target.Y - from.Y) >= MinDistanceForSideShift)
		{
			var sideShift = Vector3.Normalize(new(0, body.Z, -body.Y)) * SideShift;
			body += target.Y > from.Y ? sideShift : -sideShift;
		}

		// Make the keeper jump high enough. Otherwise, they would land before they have stretched out.
		body.Z = Math.Max(body.Z, isLow ? 1 : MinJumpHeight);
		var jump = body - feet;
		var speed = JumpVelocity(jump.ResetZ().Length(), jump.Z, gravity, out time);
		SetVector(ret.Velocity, new(0, jump.Y / jump.ResetZ().Length() * speed.X, speed.Y));
		SetVector(ret.Direction, jump);
		// In a low dive, the keeper only reaches the ball halfway through the landing animation, so add this time to the duration of the dive.
		if (isLow)
			time += keeper.ClipTime(takeoff == AnimationId.GkTakeoff135 ? AnimationId.GkLanding135 : AnimationId.GkLanding_45) / 2;
	}

	void StepOrSquat(float lateralDistance, float height, SGKeepingParams ret, out float time)
	{
		SetTouch(ret, lateralDistance, height);
		SetVector(ret.Velocity, Vector3.Zero);
		var id = PST_GK_DivingTakeoff.TouchToShortJumpAnidIdByAI(lateralDistance, height);
		if (id == AnimationId.GkShortJumpLowNb)
		{
			SetVector(ret.Direction, new(0, 1, -1));
			time = ClipTime(id) / 2;
			return;
		}
		SetVector(ret.Direction, new(0, id == AnimationId.GkMoveToLeft ? -1 : 1, 0));
		time = (id == AnimationId.GkMoveToLeft ? -lateralDistance : lateralDistance)
			/ Constants.COORDINATE_SCALE / PST_GK_DivingLanding.moveSpeed * Constants.SecondToMs;
		if (time >= ClipTime(id) / 2)
			time += Time.DeltaTimeMs;
	}

	/// <summary>Returns the duration of an animation, in milliseconds.</summary>
	float ClipTime(AnimationId id) => AnimationManager.Instance.GetClipLength(Animator, id) * Constants.SecondToMs;

	/// <summary>
	/// Returns the horizontal and vertical start speed of a jump whose highest point is the target. If the jump would be too flat, it starts
	/// at 45 degrees instead.
	/// </summary>
	static Vector2 JumpVelocity(float distance, float height, float gravity, out float time)
	{
		var highJump = GetVelocity_ByHeight(distance, height, gravity, out time);
		return highJump.Y < highJump.X ? GetVelocity_ByAngle(distance, height, gravity, 1, out time) : highJump;
	}

	public static Vector2 GetVelocity_ByHeight(float D, float H, float G, out float t)
	{
		t = MathF.Sqrt(2 * H / G);
		return new(D / t, G * t);
	}

	public static Vector2 GetVelocity_ByAngle(float D, float H, float G, float tanA, out float t)
	{
		var v = MathF.Sqrt(G * D * D / (2 * (D * tanA - H)));
		t = D / v;
		return new(v, v * tanA);
	}

	static void SetTouch(SGKeepingParams dive, float side, float height) => (dive.Touch[0], dive.Touch[1]) = (side, height);

	// If the keeper jumps straight up, the calculated sideways speed is NaN. Use 0 instead.
	static void SetVector(IList<float> vector, Vector3 value)
	{
		for (var i = 0; i < 3; i++)
			vector[i] = float.IsNaN(value[i]) ? 0 : value[i];
	}
}
