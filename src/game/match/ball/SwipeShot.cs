using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A shot that was calculated from the start, the turning point, the end and the highest point of a swipe.</summary>
/// <param name="Power">The power of the shot, from 0 to 1</param>
/// <param name="Start">The initial velocity of the ball, in centimetres per millisecond</param>
/// <param name="Curl">The curl of the shot: its sideways acceleration, in millionths of a centimetre per square millisecond</param>
/// <param name="ForwardAcc">The deceleration of a rolling ball, as a negative number in centimetres per square millisecond</param>
public readonly record struct SwipeShot(SwipeKind Kind, float Power, Vector3 Start, float Curl, bool Rolls, float ForwardAcc)
{
	/// <summary>How much harder than full power the swipe was, from 0 (not at all) to 1 (far too hard).</summary>
	public float Overhit { get; private init; }

	// The distance for which ShotTuning defines the flight times, in metres. For other
	// distances, the flight times are scaled, so that the ball's speed stays the same.
	const float ReferenceDistance = 14;

	// Rolling balls lose more speed on the way to a distant goal. The loss reaches its maximum at this many metres beyond ReferenceDistance.
	const float DampingRange = 10;

	static ShotTuning Tuning => ShotTuning.Current;

	const float DropSteepness = 60, MinDropTime = 500, MaxApex = 500, RollOn = 250, MinPower = 0.1f, MaxExcessForce = 0.8f, Radius = Ball.BallRadius;

	/// <returns>The shot, or null if the swipe doesn't lead towards the goal</returns>
	public static SwipeShot? Of(TouchRecord start, TouchRecord ctrl, TouchRecord end, TouchRecord top, bool arc, Vector3 ball)
	{
		// A drop shot is a swipe that goes up and then down again. Ignore very small downward movements, because players often make them by
		// accident at the end of a swipe.
		var tremble = Player.GetShooterConfig<float>("MinCtrlDis") * Constants.CONTENT_SCALE;
		var drop = ctrl.posY < start.posY && ctrl.posY < end.posY - tremble
			&& MathF.Atan2(start.posY - ctrl.posY, MathF.Abs(ctrl.posX - start.posX)) * 180 / MathF.PI > DropSteepness;
		if (Goal.GetGoal() is not { } goal || Ball.ProjectToGoalPlane(end.Position) is not { } aim
			|| Ball.ProjectTouch(ctrl.Position) is not { } bend || Ball.ProjectTouch(top.Position) is not { } highest)
			return null;
		if (drop)
			aim = DropTarget(Ball.ProjectTouch(end.Position) ?? aim, aim, ball,
				goal.GetPlaneX() - Tuning.DropLineToGoal * Constants.COORDINATE_SCALE);

		aim.Z = Math.Max(aim.Z, Radius);
		var force = Tuning.ManualPower > 0 ? Tuning.ManualPower : SwipeForce(start, ctrl, end);
		var power = Math.Clamp(force, MinPower, 1);
		var pace = new Pace(aim - ball, power);
		SwipeShot? shot = drop ? Drop(start, ctrl, bend, aim, ball, power)
			: arc ? Curve(SidewaysSwing(start, ctrl, end), ctrl, end, bend.Z, highest.Z, aim, ball, power, pace)
			: Straight(aim - ball, power, pace);
		return shot is { } found && float.IsFinite(found.Start.LengthSquared() + found.Curl + found.ForwardAcc) && found.Start.X > 0
			? found with { Overhit = Math.Clamp((force - 1) / MaxExcessForce, 0, 1) } : null;
	}

	// Returns where a drop shot comes down: at the end of the swipe, but not too far in front of the goal.
	static Vector3 DropTarget(Vector3 first, Vector3 aim, Vector3 ball, float line)
	{
		if (first.X > line)
			return first;
		var offset = aim - ball;
		return line > ball.X ? ball + offset * ((line - ball.X) / offset.X) : aim;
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
	public static float SlowestTime(float distance) => distance / Constants.COORDINATE_SCALE / ReferenceDistance * Tuning.MaxBallTime;

	/// <summary>Calculates how long a shot takes to reach the goal, and how much speed a rolling ball loses on the way.</summary>
	readonly struct Pace
	{
		/// <summary>The time that the fastest normal shot would take to reach the goal, in seconds.</summary>
		public readonly float Fastest;

		/// <summary>The time that the slowest shot would take to reach the goal, in seconds.</summary>
		public readonly float Slowest;

		/// <summary>The flight time of this shot, in milliseconds.</summary>
		public readonly float Time;

		/// <summary>The fraction of its speed that a rolling ball still has at the goal.</summary>
		public readonly float Left;

		public Pace(Vector3 offset, float power)
		{
			float min = Player.GetShooterConfig<float>("MinBallSpeed"), mine = Player.GetShooterConfig<float>("Att_BallSpeed_Max"),
				best = Player.GetShooterConfig<float>("Global_BallSpeedMax");
			var metres = offset.ResetZ().Length() / Constants.COORDINATE_SCALE;
			(Fastest, Slowest) = (metres / ReferenceDistance * Tuning.MinBallTime / 1000, SlowestTime(offset.ResetZ().Length()) / 1000);

			var ratio = (Ball.BallFactorToSpeed(power) - min) / (best - min);
			Time = 1000 * (Slowest - ratio * (Slowest - Fastest));
			if (Time < 1000 * Fastest)
			{
				// Skills can make the ball faster than any normal shot. Limit their effect, so that
				// the ball arrives no more than 0.1 seconds earlier than the fastest normal shot.
				Time = 1000 * Fastest - 100 * MathF.Sqrt(1 - Math.Max(Time, 0) / (1000 * Fastest));
				ratio = 1;
			}
			Time -= ratio * Time * Math.Clamp((1 - (mine - min) / (best - min)) * Tuning.SpeedDampByPower, 0, 1);
			var damping = Math.Clamp((metres - ReferenceDistance) / DampingRange, 0, 1);
			Left = 1 - (Tuning.GroundBallDampMin + (Tuning.GroundBallDampMax - Tuning.GroundBallDampMin) * damping);
		}

		/// <summary>
		/// Returns the constant deceleration that slows a rolling ball to its final speed over the given distance, as a negative number.
		/// </summary>
		public float Brake(float speed, float distance) => speed * speed * (Left * Left - 1) / (2 * distance);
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
			return new(SwipeKind.Straight, power, AITool.CalSpeedByTime(offset, pace.Time, gravity, 0), 0, false, 0);

		offset = offset.ResetZ() * ((offset.X + RollOn) / offset.X);
		var start = AITool.CalSpeedByTime(offset, pace.Time, 0, 0);
		var brake = pace.Brake(start.X, offset.X);
		// Decelerate the ball sideways too, otherwise its path would bend.
		return new(SwipeKind.Straight, power, start, 1_000_000 * MathF.Abs(brake) * offset.Y / offset.X, true, brake);
	}

	/// <summary>
	/// Returns how far a swipe curves away from a straight line, in centimetres. The swipe is projected from the screen into the scene, and
	/// measured halfway between the ball and the goal. Negative values are to the right.
	/// </summary>
	static float SidewaysSwing(TouchRecord start, TouchRecord ctrl, TouchRecord end)
	{
		const float MidpointFactor = 0.7f;
		var line = end.Position - start.Position;
		var foot = start.Position + line * (Vector2.Dot(ctrl.Position - start.Position, line) / line.LengthSquared());
		return Ball.ProjectToGoalPlane(ctrl.Position) is { } at && Ball.ProjectToGoalPlane(foot) is { } straight
			? (at.Y - straight.Y) * MidpointFactor : 0;
	}

	static SwipeShot Curve(float swing, TouchRecord ctrl, TouchRecord end, float bendZ, float topZ, Vector3 aim, Vector3 ball, float power, Pace pace)
	{
		float gravity = Player.GetShooterConfig<float>("BallGravity"), time = pace.Time, talent = CurlTalent();
		var offset = aim - ball;
		var bulge = Math.Min(MathF.Abs(swing) / Constants.COORDINATE_SCALE * (0.5f + 1.25f * talent),
			Tuning.MinCurve + talent * (Tuning.MaxCurve - Tuning.MinCurve));
		var across = Vector3.Normalize(new(-offset.Y, offset.X, 0)) * (MathF.Sign(swing) * bulge * Constants.COORDINATE_SCALE);
		var bend = (ball + offset / 2 + across) with { Z = Math.Max(bendZ, Radius) };
		var relativeSpeed = 1 - (time / 1000 - pace.Fastest) / (pace.Slowest - pace.Fastest);
		time += time * Math.Max(bulge - Tuning.MinCurve, 0) / (Tuning.MaxCurve - Tuning.MinCurve) * Tuning.CurveDampFactor * relativeSpeed;

		if (MathF.Abs(offset.Z) < 0.1f && bend.Z <= Radius)
		{
			var brake = pace.Brake(offset.X / time, offset.X);
			// Decelerate the ball along its whole direction. Decelerating it along X alone would add an unwanted curve.
			var deceleration = offset.ResetZ() * (brake / offset.X);
			var rolling = AITool.CalBanaByTimeAndPoint4(ball, bend, aim, gravity, time, 0, out var turn) - deceleration * time / 2;
			return new(SwipeKind.Curve, power, rolling.ResetZ(), turn - 1_000_000 * deceleration.Y, true, brake);
		}

		var up = (offset.Z + gravity * time * time / 2) / time;
		var apex = up > 0 ? up * up / (2 * gravity) : 0;
		var height = apex > MaxApex ? MaxApex : topZ;
		if (apex > MaxApex || end.posY > ctrl.posY && height > 4 * Radius)
		{
			up = MathF.Sqrt(2 * gravity * height);
			time = (up + MathF.Sqrt(Math.Max(up * up - 2 * gravity * offset.Z, 0))) / gravity;
		}
		return new(SwipeKind.Curve, power, AITool.CalBanaByTimeAndPoint4(ball, bend, aim, gravity, time, 0, out var curl), curl, false, 0);
	}

	/// <summary>Returns the shooter's talent for curved shots, from 0 to 1. With more talent, the same swipe gives a stronger curve.</summary>
	static float CurlTalent()
	{
		float mine = Player.GetShooterConfig<float>("MaxHorLeftAcc"), least = Player.GetShooterConfig<float>("Global_LeftCurlMin"),
			most = Player.GetShooterConfig<float>("Global_LeftCurlMax");
		return Math.Clamp((mine - least) / (most - least), 0, 1);
	}
}
