using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Calculates initial velocities with which shots reach a target, in centimetres per millisecond. Parameters called "target" are relative
/// to the ball. To shoot with a velocity, pass it as the shot's direction and set the shot's speed to 1, because the game multiplies the
/// two.
/// </summary>
public static class AITool
{
	const double MaxImaginaryPart = 0.001;

	/// <summary>The sideways acceleration of a shot with a curl of 1, in centimetres per square millisecond.</summary>
	const float AccelerationPerCurl = 1 / 1_000_000f;

	// Random targets

	/// <summary>Returns a random point in the goal that is at a given distance from the centre of the goal.</summary>
	/// <param name="weight">The distance from the centre of the goal, as a fraction of the distance between the centre and a corner</param>
	public static Vector3 GenerateGoalInnerPos(float weight) => InnerPos(weight, Chance.Game);

	/// <summary>
	/// Returns a random point inside the goal, using the given random number generator so that both clients get the same point.
	/// </summary>
	public static Vector3 GenerateFixedRandomGoalInnerPos(float weight, Random random) => InnerPos(weight, random);

	static Vector3 InnerPos(float weight, Random random)
	{
		const float Inset = 2 * Ball.BallRadius;
		var goal = Goal.GetGoal()!;
		Vector3 min = goal.MinEdge + new Vector3(0, Inset, 0), max = new(goal.GetPlaneX(), goal.MaxEdge.Y - Inset, goal.MaxEdge.Z - Inset);
		Vector3 centre = (min + max) / 2, halfSize = Vector3.Abs(max - min) / 2;
		var radius = Math.Clamp(weight, 0, 1) * (max - min).ResetX().Length() / 2;
		float randomDistance = (float)random.NextDouble(),
			randomSide = (float)random.NextDouble(),
			randomHeight = (float)random.NextDouble();

		// The random point lies on a circle around the centre of the goal. If the circle is larger than the goal, only use the parts inside
		// the goal.
		var minDy = radius < halfSize.Z ? 0 : MathF.Sqrt(radius * radius - halfSize.Z * halfSize.Z);
		var dy = radius < halfSize.Z ? radius * randomDistance : minDy + (Math.Min(halfSize.Y, radius) - minDy) * randomDistance;
		var dz = MathF.Sqrt(Math.Max(radius * radius - dy * dy, 0));
		return centre + new Vector3(radius < halfSize.Z ? 0 : Inset, randomSide > 0.5f ? -dy : dy, randomHeight > 0.5f ? -dz : dz);
	}

	/// <summary>Returns a random point to the left or right of the goal's centre, in the upper half of the goal's height.</summary>
	/// <param name="weight">
	/// The distance from the centre of the goal, as a fraction of the distance between the centre and a corner. If it's clearly above 1, the
	/// point is always outside the posts
	/// </param>
	public static Vector3 GenerateGoalOuterPos(float weight)
	{
		var goal = Goal.GetGoal()!;
		Vector3 min = goal.MinEdge + new Vector3(0, Ball.BallRadius, 0),
			max = new(goal.GetPlaneX(), goal.MaxEdge.Y - Ball.BallRadius, goal.MaxEdge.Z);
		var radius = weight * (max - min).ResetX().Length() / 2;
		var dz = MathF.Abs(max.Z - min.Z) * Chance.Game.NextSingle() * 0.5f;
		var dy = MathF.Sqrt(radius * radius - dz * dz);
		return (min + max) / 2 + new Vector3(0, Chance.Game.NextSingle() > 0.5f ? -dy : dy, dz);
	}

	// Initial velocities

	/// <summary>Returns the initial velocity with which the ball reaches a target after the given time, in milliseconds.</summary>
	public static Vector3 CalSpeedByTime(Vector3 target, float time, float gravity, float rotSpeed) =>
		new(target.X / time, (target.Y + rotSpeed * AccelerationPerCurl * time * time / 2) / time,
			(target.Z + gravity * time * time / 2) / time);

	/// <summary>
	/// Returns the initial velocity (X, Y and Z) and the vertical acceleration (W) with which a thrown object flies to a target in an arc.
	/// </summary>
	/// <param name="height">How far above the target to aim the object, in centimetres. A larger value gives a higher arc</param>
	public static Vector4 CalSpeedByTimeAndHeight(Vector3 target, float time, float height, float rotSpeed)
	{
		var acceleration = -2 * height / (time * time);
		return new(CalSpeedByTime(target, time, -acceleration, rotSpeed), acceleration);
	}

	/// <summary>
	/// Returns the initial velocities with which a ball of the given speed reaches the target: usually a flat and a high shot, or none if the
	/// target is out of reach.
	/// </summary>
	public static List<Vector3> CalcSpeedDirection(Vector3 target, float speed, float rotSpeed, float gravity)
	{
		double s = rotSpeed * AccelerationPerCurl, g = gravity;
		return [.. FlightTimes(4 * (double)target.LengthSquared(), -4 * (speed * (double)speed - s * target.Y - g * target.Z),
			g * g + s * s)
			.Select(t => CalSpeedByTime(target, (float)t, gravity, rotSpeed))];
	}

	/// <summary>
	/// Returns all initial velocities with which a ball of the given speed can roll to the target. Empty if the target is out of reach.
	/// </summary>
	public static List<Vector3> CalSpeedDirWithGround(Vector3 target, float speed, float rotSpeed)
	{
		double s = rotSpeed * AccelerationPerCurl;
		return [.. FlightTimes(4 * ((double)target.X * target.X + (double)target.Y * target.Y),
			-4 * (speed * (double)speed - s * target.Y), s * s)
			.Select(t => CalSpeedByTime(target.ResetZ(), (float)t, 0, rotSpeed))];
	}

	/// <summary>
	/// Returns two initial velocities with which the ball reaches the target after one bounce, the flatter one first. Empty if the target is
	/// out of reach.
	/// </summary>
	public static List<Vector3> CalSpeedDirectionWithReboundOnce(Vector3 target, float speed, float horRotSpeed, float gravity)
	{
		double s = horRotSpeed * AccelerationPerCurl, g = gravity, k = Player.GetShooterConfig<float>("FloorReboundDecayZ");
		double a = -4 * g * (k + 1), c = 4 * ((double)target.X * target.X + (double)target.Y * target.Y);
		double G = -8 * (k + 1) * g * g * g * target.Z, L = k * k * g * g * g * g, m = -(k + 2) * g * g / a;
		double h = 4 * G / (a * a) + 4 * s * target.Y - 4 * speed * (double)speed - 0.004, n = 4 * L / (a * a) + 4 * m * m + s * s;

		var times = PositiveRealRoots(a * a * c * c, 2 * a * a * c * h, 2 * a * a * c * n + a * a * h * h,
			2 * a * a * n * h - 64 * m * m * G, a * a * n * n - 64 * m * m * L);
		if (times.Count == 0)
			return [];

		var time = (float)(times.Count == 1 ? Math.Sqrt(times[0]) : (Math.Sqrt(times[0]) + Math.Sqrt(times[1])) / 2);
		float root = MathF.Sqrt((float)(time * time * L + G)), w = (float)(-2 * g * (k + 1)), p = (float)(-(k + 2) * g * g * time);
		var horizontal = CalSpeedByTime(target.ResetZ(), time, 0, horRotSpeed);
		return [horizontal with { Z = (p + root) / (2 * w) }, horizontal with { Z = (p - root) / (2 * w) }];
	}

	// Returns the positive solutions for the flight time t in c0 + c2 t² + c4 t⁴ = 0.
	static List<double> FlightTimes(double c0, double c2, double c4) => PositiveRealRoots(c0, 0, c2, 0, c4);

	static List<double> PositiveRealRoots(double c0, double c1, double c2, double c3, double c4)
	{
		List<double> positiveRoots = [];
		if (MathTool.SolveEquation([c0, 0, c1, 0, c2, 0, c3, 0, c4, 0]) is { } roots)
			for (var i = 0; i < roots.Length; i += 3)
				if (Math.Abs(roots[i + 1]) < MaxImaginaryPart && roots[i] > 0)
					positiveRoots.Add(roots[i]);
		return positiveRoots;
	}

	/// <summary>
	/// Returns the initial velocity of a shot that rises to the height of the control point and comes down at the end point.
	/// </summary>
	/// <param name="minTimeLimit">The minimum flight time, in milliseconds</param>
	public static Vector3 CalDropBallPoiont(Vector3 start, Vector3 control, Vector3 end, float gravity, float minTimeLimit, out float time)
	{
		var offset = end - start;
		var vz = MathF.Sqrt(2 * gravity * (control.Z - start.Z));
		var discriminant = (double)vz * vz - 2 * gravity * offset.Z;
		if (discriminant < 0)
		{
			vz = MathF.Sqrt(2 * gravity * offset.Z);
			discriminant = 0;
		}
		time = (float)((vz + Math.Sqrt(discriminant)) / gravity);
		if (time >= minTimeLimit)
			return new(offset.X / time, offset.Y / time, vz);
		time = minTimeLimit;
		return CalSpeedByTime(offset, time, gravity, 0);
	}

	/// <summary>Returns the initial velocity of a shot that curves to the side on its way to the end point.</summary>
	/// <param name="control">
	/// A point beside the straight line to the end point. Its distance from this line sets how wide the curve is. Its height has no effect
	/// </param>
	/// <param name="rotateSpeed">Receives the curl (sideways spin) that makes the ball fly in this curve</param>
	public static Vector3 CalBanaByTimeAndPoint4(Vector3 start, Vector3 control, Vector3 end, float gravity, float time,
		float forwardAcc, out float rotateSpeed)
	{
		const double MaxAcceleration = 0.5, Tolerance = 0.1;
		Vector3 offset = end - start, controlOffset = control - start;
		double t = time, vx = (offset.X - forwardAcc * t * t / 2) / t;
		var length = Math.Sqrt((double)offset.X * offset.X + (double)offset.Y * offset.Y);
		double crossProduct = (double)offset.X * controlOffset.Y - (double)offset.Y * controlOffset.X,
			wantedBulge = Math.Abs(crossProduct) / length;

		double lowerLimit = 0, upperLimit = crossProduct > 0 ? -MaxAcceleration : MaxAcceleration, acceleration = upperLimit / 2, vy;
		for (var tries = 0; ; tries++)
		{
			vy = (offset.Y - acceleration * t * t / 2) / t;
			var turningTime = (vx * offset.Y / offset.X - vy) / acceleration;
			var bulge = Math.Abs(offset.X * (vy * turningTime + acceleration * turningTime * turningTime / 2)
				- offset.Y * vx * turningTime) / length;
			if (Math.Abs(bulge - wantedBulge) < Tolerance || tries > 10_000)
				break;
			if (bulge > wantedBulge)
				upperLimit = acceleration;
			else
				lowerLimit = acceleration;
			acceleration = (lowerLimit + upperLimit) / 2;
		}
		rotateSpeed = (float)(-acceleration / AccelerationPerCurl);
		return new((float)vx, (float)vy, (float)((offset.Z + gravity * t * t / 2) / t));
	}

	// Predictions for a given shot

	/// <summary>
	/// Returns where a shot will reach the goal, including bounces. If the shot doesn't lead towards the goal, returns the ball's current
	/// position.
	/// </summary>
	public static Vector3 GetBallHitPos(SyncShootingCmdMsg msg)
	{
		const float DistanceBeforeLine = 50;
		const int MaxBounces = 1001;
		var start = Ball.GetBall()!.GetPosition();
		var velocity = InitialVelocity(msg.BallParams);
		if (!(velocity.X > 0))
			return start;
		float g = Player.GetShooterConfig<float>("BallGravity"), x = Goal.GetGoal()!.MinEdge.X;
		var t = (x - DistanceBeforeLine - start.X) / velocity.X;
		var arrival = start + velocity * t + new Vector3(0, -msg.BallParams.RotSpeed * AccelerationPerCurl, -g) * t * t / 2;

		var bounceFactor = GameConfigurations.Instance.GetOppConfig<float>("FloorReboundDecayZ");
		var (height, vz) = (arrival.Z, velocity.Z);
		for (var bounces = 0; height < 0; bounces++)
		{
			if (bounces == MaxBounces)
			{
				height = 0;
				break;
			}
			t -= 2 * vz / g;
			vz = MathF.Abs(vz * bounceFactor);
			height = start.Z + vz * t - g * t * t / 2;
		}
		return new(x, arrival.Y, height);
	}

	static Vector3 InitialVelocity(SShootingParams shot) =>
		shot.Direction.Count < 3 ? Vector3.Zero : shot.Speed * new Vector3(shot.Direction[0], shot.Direction[1], shot.Direction[2]);

	/// <summary>Returns how long the ball takes to reach a plane in front of the goal line, in milliseconds.</summary>
	/// <param name="playerThickness">The distance of the plane from the goal line, in centimetres</param>
	public static float GetBallArriveGoalTime(SyncShootingCmdMsg msg, float playerThickness)
	{
		var acceleration = Player.GetShooterConfig<float>("AccForward") + msg.BallParams.ForwardAcc;
		if (!Player.GetShooterConfig<bool>("IgnoreAccForward"))
			acceleration += Court.GetCourt()?.WindAcceleration.X ?? 0;
		var speed = InitialVelocity(msg.BallParams).X;
		var distance = Goal.GetGoal()!.GetPlaneX() - playerThickness - Ball.GetBall()!.GetPosition().X;
		return TimeToReach(distance, speed, acceleration);
	}

	/// <summary>
	/// Returns how long a ball takes to fly this far, in milliseconds. If it can't fly that far, returns a random time that is slightly
	/// longer than without the deceleration.
	/// </summary>
	internal static float TimeToReach(float distance, float speed, float acceleration)
	{
		if (acceleration == 0)
			return distance / speed;

		var discriminant = speed * speed + 2 * acceleration * distance;
		if (discriminant < 0)
			return distance / speed + Chance.Game.Next(10, 100);

		float first = (-speed - MathF.Sqrt(discriminant)) / acceleration, second = (MathF.Sqrt(discriminant) - speed) / acceleration;
		return first < 0 || second > 0 && second < first ? second : first;
	}

	public static float GetBallArriveGoalTime(SShootingParams shot, float playerThickness) =>
		GetBallArriveGoalTime(new SyncShootingCmdMsg { BallParams = shot }, playerThickness);

	/// <summary>Returns how high a shot rises, in centimetres.</summary>
	public static float GetBallToMaxHegiht(SShootingParams shot) =>
		InitialVelocity(shot).Z is var vz ? vz * vz / (2 * Player.GetShooterConfig<float>("BallGravity")) : 0;

	/// <summary>
	/// Returns only those initial velocities of the ball that point roughly towards the goal, and whose angle to the ground is between the two
	/// given limits. All angles are in degrees.
	/// </summary>
	public static List<Vector3> FilterInvalidShootPara(List<Vector3> velocities, float minPitchAngle, float maxPitchAngle,
		float maxYawAngle)
	{
		var toGoal = CoordinateSysExt.ToMyVector3(Goal.GetGoal()!.Node.Position - Ball.GetBall()!.Node.Position).ResetZ();
		return [.. velocities.Where(v => Rotations.Angle(v.ResetZ(), toGoal) <= maxYawAngle
			&& Rotations.Angle(v, v.ResetZ()) is var pitch && pitch >= minPitchAngle && pitch <= maxPitchAngle)];
	}
}
