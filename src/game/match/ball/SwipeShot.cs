using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>What a swipe means for the ball.</summary>
/// <param name="Power">0 to 1</param>
/// <param name="Start">game units per millisecond</param>
/// <param name="Curl">as the shot's parameters have it</param>
/// <param name="ForwardAcc">what slows a rolling ball</param>
public readonly record struct SwipeShot(SwipeKind Kind, float Power, Vector3 Start, float Curl, bool Rolls, float ForwardAcc)
{
	/// <summary>0 up to a full power bar, 1 for a flick that was far too hard.</summary>
	public float Overhit { get; private init; }

	// Flight times are those over this distance; nearer and further targets keep the speed.
	const float Distance = 14, DampingRange = 10;

	static ShotTuning Tuning => ShotTuning.Current;

	const float DropSteepness = 60, MinDropTime = 500, MaxApex = 500, RollOn = 250, MinPower = 0.1f, MaxExcessForce = 0.8f, Radius = Ball.BallRadius;

	/// <returns>null when it leads nowhere</returns>
	public static SwipeShot? Of(TouchRecord start, TouchRecord ctrl, TouchRecord end, TouchRecord top, bool arc, Vector3 ball)
	{
		// A hand that trembles where it stops means no drop.
		var tremble = Player.GetShooterConfig<float>("MinCtrlDis") * Constants.CONTENT_SCALE;
		var drop = ctrl.posY < start.posY && ctrl.posY < end.posY - tremble
			&& MathF.Atan2(start.posY - ctrl.posY, MathF.Abs(ctrl.posX - start.posX)) * 180 / MathF.PI > DropSteepness;
		if (Goal.GetGoal() is not { } goal || Ball.ProjectToGoalPlane(end.Position) is not { } aim
			|| Ball.ProjectTouch(ctrl.Position) is not { } bend || Ball.ProjectTouch(top.Position) is not { } highest)
			return null;
		if (drop)
			aim = DropTarget(Ball.ProjectTouch(end.Position) ?? aim, aim, ball, goal.GetPlaneX() - Tuning.DropLineToGoal * Constants.COORDINATE_SCALE);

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

	// Before the goal, but never behind the ball.
	static Vector3 DropTarget(Vector3 first, Vector3 aim, Vector3 ball, float line)
	{
		if (first.X > line)
			return first;
		var way = aim - ball;
		return line > ball.X ? ball + way * ((line - ball.X) / way.X) : aim;
	}

	/// <summary>1 fills the power bar; a quicker hand gets beyond.</summary>
	static float SwipeForce(TouchRecord start, TouchRecord ctrl, TouchRecord end)
	{
		var time = end.time - start.time;
		if (time <= 0)
			return 1;
		var speed = (Vector2.Distance(start.Position, ctrl.Position) + Vector2.Distance(ctrl.Position, end.Position)) / time / Constants.CONTENT_SCALE;
		float slow = Player.GetShooterConfig<float>("minSlideSpeed"), fast = Player.GetShooterConfig<float>("maxSlideSpeed");
		return (speed - slow) / (fast - slow);
	}

	/// <summary>Milliseconds that the softest shot takes over so many game units.</summary>
	public static float SlowestTime(float way) => way / Constants.COORDINATE_SCALE / Distance * Tuning.MaxBallTime;

	/// <summary>How long the ball takes, and how much a rolling one loses.</summary>
	readonly struct Pace
	{
		/// <summary>Seconds of the fastest and the slowest shot.</summary>
		public readonly float Fastest, Slowest;

		/// <summary>Milliseconds.</summary>
		public readonly float Time;

		/// <summary>Share of its speed that a rolling ball has left at the goal.</summary>
		public readonly float Left;

		public Pace(Vector3 way, float power)
		{
			float min = Player.GetShooterConfig<float>("MinBallSpeed"), mine = Player.GetShooterConfig<float>("Att_BallSpeed_Max"), best = Player.GetShooterConfig<float>("Global_BallSpeedMax");
			var metres = way.ResetZ().Length() / Constants.COORDINATE_SCALE;
			(Fastest, Slowest) = (metres / Distance * Tuning.MinBallTime / 1000, SlowestTime(way.ResetZ().Length()) / 1000);

			var ratio = (Ball.BallFactorToSpeed(power) - min) / (best - min);
			Time = 1000 * (Slowest - ratio * (Slowest - Fastest));
			if (Time < 1000 * Fastest)
			{
				// Skills can make a ball faster than any player's: it gains less and less.
				Time = 1000 * Fastest - 100 * MathF.Sqrt(1 - Math.Max(Time, 0) / (1000 * Fastest));
				ratio = 1;
			}
			Time -= ratio * Time * Math.Clamp((1 - (mine - min) / (best - min)) * Tuning.SpeedDampByPower, 0, 1);
			Left = 1 - (Tuning.GroundBallDampMin + (Tuning.GroundBallDampMax - Tuning.GroundBallDampMin) * Math.Clamp((metres - Distance) / DampingRange, 0, 1));
		}

		/// <summary>What slows a rolling ball from its first speed to what it has left.</summary>
		public float Brake(float speed, float way) => speed * speed * (Left * Left - 1) / (2 * way);
	}

	static SwipeShot Drop(TouchRecord start, TouchRecord ctrl, Vector3 bend, Vector3 aim, Vector3 ball, float power)
	{
		// The finger turned before the goal: measure on the goal's plane how high it went.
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

	static SwipeShot Straight(Vector3 way, float power, Pace pace)
	{
		var gravity = Player.GetShooterConfig<float>("BallGravity");
		if (MathF.Abs(way.Z) >= 1)
			return new(SwipeKind.Straight, power, AITool.CalSpeedByTime(way, pace.Time, gravity, 0), 0, false, 0);

		way = way.ResetZ() * ((way.X + RollOn) / way.X);
		var start = AITool.CalSpeedByTime(way, pace.Time, 0, 0);
		var brake = pace.Brake(start.X, way.X);
		// Slowing it along x alone would bend its way.
		return new(SwipeKind.Straight, power, start, 1_000_000 * MathF.Abs(brake) * way.Y / way.X, true, brake);
	}

	/// <summary>
	/// How far the swipe went aside from its straight line, in game units half way to the goal; below 0 to the right. Measured
	/// against the line and not against the pitch, so that it is the same for every corner.
	/// </summary>
	static float SidewaysSwing(TouchRecord start, TouchRecord ctrl, TouchRecord end)
	{
		const float HalfWay = 0.7f;
		var line = end.Position - start.Position;
		var foot = start.Position + line * (Vector2.Dot(ctrl.Position - start.Position, line) / line.LengthSquared());
		return Ball.ProjectToGoalPlane(ctrl.Position) is { } at && Ball.ProjectToGoalPlane(foot) is { } straight ? (at.Y - straight.Y) * HalfWay : 0;
	}

	static SwipeShot Curve(float swing, TouchRecord ctrl, TouchRecord end, float bendZ, float topZ, Vector3 aim, Vector3 ball, float power, Pace pace)
	{
		float gravity = Player.GetShooterConfig<float>("BallGravity"), time = pace.Time, talent = CurlTalent();
		var way = aim - ball;
		var bulge = Math.Min(MathF.Abs(swing) / Constants.COORDINATE_SCALE * (0.5f + 1.25f * talent), Tuning.MinCurve + talent * (Tuning.MaxCurve - Tuning.MinCurve));
		var across = Vector3.Normalize(new(-way.Y, way.X, 0)) * (MathF.Sign(swing) * bulge * Constants.COORDINATE_SCALE);
		var bend = (ball + way / 2 + across) with { Z = Math.Max(bendZ, Radius) };
		time += time * Math.Max(bulge - Tuning.MinCurve, 0) / (Tuning.MaxCurve - Tuning.MinCurve) * Tuning.CurveDampFactor * (1 - (time / 1000 - pace.Fastest) / (pace.Slowest - pace.Fastest));

		if (MathF.Abs(way.Z) < 0.1f && bend.Z <= Radius)
		{
			var brake = pace.Brake(way.X / time, way.X);
			// The grass brakes along the whole way: along x alone it would add a bend that nobody swiped.
			var grass = way.ResetZ() * (brake / way.X);
			var rolling = AITool.CalBanaByTimeAndPoint4(ball, bend, aim, gravity, time, 0, out var turn) - grass * time / 2;
			return new(SwipeKind.Curve, power, rolling.ResetZ(), turn - 1_000_000 * grass.Y, true, brake);
		}

		var up = (way.Z + gravity * time * time / 2) / time;
		var apex = up > 0 ? up * up / (2 * gravity) : 0;
		var height = apex > MaxApex ? MaxApex : topZ;
		if (apex > MaxApex || end.posY > ctrl.posY && height > 4 * Radius)
		{
			up = MathF.Sqrt(2 * gravity * height);
			time = (up + MathF.Sqrt(Math.Max(up * up - 2 * gravity * way.Z, 0))) / gravity;
		}
		return new(SwipeKind.Curve, power, AITool.CalBanaByTimeAndPoint4(ball, bend, aim, gravity, time, 0, out var curl), curl, false, 0);
	}

	/// <summary>0 to 1: the same swipe bends more, and may bend further.</summary>
	static float CurlTalent()
	{
		float mine = Player.GetShooterConfig<float>("MaxHorLeftAcc"), least = Player.GetShooterConfig<float>("Global_LeftCurlMin"), most = Player.GetShooterConfig<float>("Global_LeftCurlMax");
		return Math.Clamp((mine - least) / (most - least), 0, 1);
	}
}
