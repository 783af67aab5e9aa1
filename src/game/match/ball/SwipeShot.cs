using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A shot that was calculated from the start, the turning point, the end and the highest point of a swipe.</summary>
/// <param name="Power">The power of the shot, from 0 to 1</param>
/// <param name="StartVelocity">The initial velocity of the ball, in centimetres per millisecond</param>
/// <param name="Curl">The curl of the shot: its sideways acceleration, in millionths of a centimetre per square millisecond</param>
/// <param name="ForwardAcc">The deceleration of a rolling ball, as a negative number in centimetres per square millisecond</param>
public readonly record struct SwipeShot(SwipeKind Kind, float Power, Vector3 StartVelocity, float Curl, bool Rolls, float ForwardAcc)
{
	/// <summary>How much harder than full power the swipe was, from 0 (not at all) to 1 (far too hard).</summary>
	public float Overhit { get; private init; }

	// The distance for which ShotTuning defines the flight times, in metres. For other
	// distances, the flight times are scaled, so that the ball's speed stays the same.
	const float ReferenceDistance = 14;

	// Rolling balls lose more speed on the way to a distant goal. The loss reaches its maximum at this many metres beyond ReferenceDistance.
	const float DampingRange = 10;

	static ShotTuning Tuning => ShotTuning.Current;

	const float DropSteepness = 60, MinDropTime = 500, MaxApex = 500, RollPastGoal = 250, MinPower = 0.1f, MaxExcessForce = 0.8f,
		Radius = Ball.BallRadius;

	/// <returns>The shot, or null if the swipe doesn't lead towards the goal</returns>
	public static SwipeShot? Of(TouchRecord start, TouchRecord ctrl, TouchRecord end, TouchRecord top, bool isArc, Vector3 ball)
	{
		// A drop shot is a swipe that goes up and then down again. Ignore very small downward movements, because players often make them by
		// accident at the end of a swipe.
		var jitter = Player.GetShooterConfig<float>("MinCtrlDis") * Constants.CONTENT_SCALE;
		var isDrop = ctrl.posY < start.posY && ctrl.posY < end.posY - jitter
			&& MathF.Atan2(start.posY - ctrl.posY, MathF.Abs(ctrl.posX - start.posX)) * 180 / MathF.PI > DropSteepness;
		if (Goal.GetGoal() is not { } goal || Ball.ProjectToGoalPlane(end.Position) is not { } target
			|| Ball.ProjectTouch(ctrl.Position) is not { } turningPoint || Ball.ProjectTouch(top.Position) is not { } topPoint)
			return null;
		if (isDrop)
			target = DropTarget(Ball.ProjectTouch(end.Position) ?? target, target, ball,
				goal.GetPlaneX() - Tuning.DropLineToGoal * Constants.COORDINATE_SCALE);

		target.Z = Math.Max(target.Z, Radius);
		var force = Tuning.ManualPower > 0 ? Tuning.ManualPower : SwipeForce(start, ctrl, end);
		var power = Math.Clamp(force, MinPower, 1);
		var pace = new Pace(target - ball, power);
		SwipeShot? shot = isDrop ? Drop(start, ctrl, turningPoint, target, ball, power)
			: isArc ? Curve(SidewaysSwing(start, ctrl, end), ctrl, end, turningPoint.Z, topPoint.Z, target, ball, power, pace)
			: Straight(target - ball, power, pace);
		return shot is { } found && float.IsFinite(found.StartVelocity.LengthSquared() + found.Curl + found.ForwardAcc) && found.StartVelocity.X > 0
			? found with { Overhit = Math.Clamp((force - 1) / MaxExcessForce, 0, 1) } : null;
	}

	// Returns where a drop shot comes down: at the end of the swipe, but not too far in front of the goal.
	static Vector3 DropTarget(Vector3 landingPoint, Vector3 aim, Vector3 ball, float maxX)
	{
		if (landingPoint.X > maxX)
			return landingPoint;
		var offset = aim - ball;
		return maxX > ball.X ? ball + offset * ((maxX - ball.X) / offset.X) : aim;
	}

	/// <summary>Returns the force of a swipe. 1 fills the power bar, and faster swipes exceed it.</summary>
	static float SwipeForce(TouchRecord start, TouchRecord ctrl, TouchRecord end)
	{
		var time = end.time - start.time;
		if (time <= 0)
			return 1;
		var length = Vector2.Distance(start.Position, ctrl.Position) + Vector2.Distance(ctrl.Position, end.Position);
		var speed = length / time / Constants.CONTENT_SCALE;
		float slow = Player.GetShooterConfig<float>("minSlideSpeed"), fast = Player.GetShooterConfig<float>("maxSlideSpeed");
		return (speed - slow) / (fast - slow);
	}

	/// <summary>Returns the flight time of the softest possible shot, in milliseconds.</summary>
	/// <param name="distance">The distance from the ball to the goal, in centimetres</param>
	public static float MaxFlightTime(float distance) => distance / Constants.COORDINATE_SCALE / ReferenceDistance * Tuning.MaxBallTime;

	/// <summary>Calculates how long a shot takes to reach the goal, and how much speed a rolling ball loses on the way.</summary>
	readonly struct Pace
	{
		/// <summary>The time that the fastest normal shot would take to reach the goal, in seconds.</summary>
		public readonly float MinSeconds;

		/// <summary>The time that the slowest shot would take to reach the goal, in seconds.</summary>
		public readonly float MaxSeconds;

		/// <summary>The flight time of this shot, in milliseconds.</summary>
		public readonly float FlightMilliseconds;

		/// <summary>The fraction of its speed that a rolling ball still has at the goal.</summary>
		public readonly float RemainingSpeedShare;

		public Pace(Vector3 offset, float power)
		{
			float minSpeed = Player.GetShooterConfig<float>("MinBallSpeed"),
				ownMaxSpeed = Player.GetShooterConfig<float>("Att_BallSpeed_Max"),
				globalMaxSpeed = Player.GetShooterConfig<float>("Global_BallSpeedMax");
			var metres = offset.ResetZ().Length() / Constants.COORDINATE_SCALE;
			MinSeconds = metres / ReferenceDistance * Tuning.MinBallTime / 1000;
			MaxSeconds = MaxFlightTime(offset.ResetZ().Length()) / 1000;

			var ratio = (Ball.BallFactorToSpeed(power) - minSpeed) / (globalMaxSpeed - minSpeed);
			FlightMilliseconds = 1000 * (MaxSeconds - ratio * (MaxSeconds - MinSeconds));
			if (FlightMilliseconds < 1000 * MinSeconds)
			{
				// Skills can make the ball faster than any normal shot. Limit their effect, so that
				// the ball arrives no more than 0.1 seconds earlier than the fastest normal shot.
				FlightMilliseconds = 1000 * MinSeconds - 100 * MathF.Sqrt(1 - Math.Max(FlightMilliseconds, 0) / (1000 * MinSeconds));
				ratio = 1;
			}
			FlightMilliseconds -= ratio * FlightMilliseconds
				* Math.Clamp((1 - (ownMaxSpeed - minSpeed) / (globalMaxSpeed - minSpeed)) * Tuning.SpeedDampByPower, 0, 1);
			var damping = Math.Clamp((metres - ReferenceDistance) / DampingRange, 0, 1);
			RemainingSpeedShare = 1 - (Tuning.GroundBallDampMin + (Tuning.GroundBallDampMax - Tuning.GroundBallDampMin) * damping);
		}

		/// <summary>
		/// Returns the constant deceleration that slows a rolling ball to its final speed over the given distance, as a negative number.
		/// </summary>
		public float RollingAcceleration(float speed, float distance) =>
				speed * speed * (RemainingSpeedShare * RemainingSpeedShare - 1) / (2 * distance);
	}

	static SwipeShot Drop(TouchRecord start, TouchRecord ctrl, Vector3 bend, Vector3 aim, Vector3 ball, float power)
	{
		// A drop shot rises to the height of the swipe's turning point, projected into the 3D scene. If the projected point is on the ground, use
		// the height of the swipe on the screen instead, converted to a height at the goal.
		if (bend.Z < Radius)
		{
			Vector2 edge = new(Screen.Width / 2, 0);
			if (Ball.ProjectToGoalPlane(edge) is { } upper && Ball.ProjectToGoalPlane(edge with { Y = start.posY - ctrl.posY }) is { } lower)
				bend.Z = MathF.Abs(upper.Z - lower.Z);
		}
		bend.Z = Math.Max(bend.Z, ball.Z + Radius);
		var gravity = Player.GetShooterConfig<float>("BallGravity");
		return new(SwipeKind.Drop, power, AITool.CalDropBallPoiont(ball, bend, aim, gravity, MinDropTime, out _), 0, false, 0);
	}

	static SwipeShot Straight(Vector3 offset, float power, Pace pace)
	{
		var gravity = Player.GetShooterConfig<float>("BallGravity");
		if (MathF.Abs(offset.Z) >= 1)
			return new(SwipeKind.Straight, power, AITool.CalSpeedByTime(offset, pace.FlightMilliseconds, gravity, 0), 0, false, 0);

		offset = offset.ResetZ() * ((offset.X + RollPastGoal) / offset.X);
		var startVelocity = AITool.CalSpeedByTime(offset, pace.FlightMilliseconds, 0, 0);
		var rollingAcceleration = pace.RollingAcceleration(startVelocity.X, offset.X);
		// Decelerate the ball sideways too, otherwise its path would bend.
		var curl = 1_000_000 * MathF.Abs(rollingAcceleration) * offset.Y / offset.X;
		return new(SwipeKind.Straight, power, startVelocity, curl, true, rollingAcceleration);
	}

	/// <summary>
	/// Returns how far a swipe curves away from a straight line, in centimetres. The swipe is projected from the screen into the scene, and
	/// measured halfway between the ball and the goal. Negative values are to the right.
	/// </summary>
	static float SidewaysSwing(TouchRecord start, TouchRecord ctrl, TouchRecord end)
	{
		const float MidpointFactor = 0.7f;
		var line = end.Position - start.Position;
		var footOfPerpendicular = start.Position + line * (Vector2.Dot(ctrl.Position - start.Position, line) / line.LengthSquared());
		return Ball.ProjectToGoalPlane(ctrl.Position) is { } curvePoint && Ball.ProjectToGoalPlane(footOfPerpendicular) is { } straightPoint
			? (curvePoint.Y - straightPoint.Y) * MidpointFactor : 0;
	}

	static SwipeShot Curve(float swing, TouchRecord ctrl, TouchRecord end, float bendZ, float topZ, Vector3 aim, Vector3 ball, float power, Pace pace)
	{
		float gravity = Player.GetShooterConfig<float>("BallGravity"), time = pace.FlightMilliseconds, talent = CurlTalent();
		var offset = aim - ball;
		var bulge = Math.Min(MathF.Abs(swing) / Constants.COORDINATE_SCALE * (0.5f + 1.25f * talent),
			Tuning.MinCurve + talent * (Tuning.MaxCurve - Tuning.MinCurve));
		var curveOffset = Vector3.Normalize(new(-offset.Y, offset.X, 0)) * (MathF.Sign(swing) * bulge * Constants.COORDINATE_SCALE);
		var bend = (ball + offset / 2 + curveOffset) with { Z = Math.Max(bendZ, Radius) };
		var relativeSpeed = 1 - (time / 1000 - pace.MinSeconds) / (pace.MaxSeconds - pace.MinSeconds);
		time += time * Math.Max(bulge - Tuning.MinCurve, 0) / (Tuning.MaxCurve - Tuning.MinCurve) * Tuning.CurveDampFactor * relativeSpeed;

		if (MathF.Abs(offset.Z) < 0.1f && bend.Z <= Radius)
		{
			var rollingAcceleration = pace.RollingAcceleration(offset.X / time, offset.X);
			// Decelerate the ball along its whole direction. Decelerating it along X alone would add an unwanted curve.
			var deceleration = offset.ResetZ() * (rollingAcceleration / offset.X);
			var rolling = AITool.CalBanaByTimeAndPoint4(ball, bend, aim, gravity, time, 0, out var rollingCurl) - deceleration * time / 2;
			return new(SwipeKind.Curve, power, rolling.ResetZ(), rollingCurl - 1_000_000 * deceleration.Y, true, rollingAcceleration);
		}

		var verticalSpeed = (offset.Z + gravity * time * time / 2) / time;
		var apex = verticalSpeed > 0 ? verticalSpeed * verticalSpeed / (2 * gravity) : 0;
		var height = apex > MaxApex ? MaxApex : topZ;
		if (apex > MaxApex || end.posY > ctrl.posY && height > 4 * Radius)
		{
			verticalSpeed = MathF.Sqrt(2 * gravity * height);
			time = (verticalSpeed + MathF.Sqrt(Math.Max(verticalSpeed * verticalSpeed - 2 * gravity * offset.Z, 0))) / gravity;
		}
		return new(SwipeKind.Curve, power, AITool.CalBanaByTimeAndPoint4(ball, bend, aim, gravity, time, 0, out var curl), curl, false, 0);
	}

	/// <summary>Returns the shooter's talent for curved shots, from 0 to 1. With more talent, the same swipe gives a stronger curve.</summary>
	static float CurlTalent()
	{
		float ownCurl = Player.GetShooterConfig<float>("MaxHorLeftAcc"), minCurl = Player.GetShooterConfig<float>("Global_LeftCurlMin"),
			maxCurl = Player.GetShooterConfig<float>("Global_LeftCurlMax");
		return Math.Clamp((ownCurl - minCurl) / (maxCurl - minCurl), 0, 1);
	}
}
