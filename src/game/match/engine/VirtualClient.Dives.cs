using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Decides where and when a robot keeper dives.
partial class VirtualClient
{
	/// <summary>How far in front of the goal line a robot keeper meets the ball, in centimetres.</summary>
	const float DistanceBeforeLine = 10;

	const int MaxBounces = 1001;

	/// <summary>The maximum chance that a robot keeper predicts a shot correctly, from 0 to 1.</summary>
	const float MaxReadChance = 0.95f;

	/// <summary>
	/// Fake balls only fool robot keepers if the real ball needs less time than this from the kick to the goal, in milliseconds.
	/// </summary>
	const float DecoyMaxFlight = 1400;

	/// <summary>How many of the player's shots a robot keeper remembers in career mode.</summary>
	const int RememberedTargets = 5;

	/// <summary>How close the targets of two shots must be for a robot keeper to consider them the same, in centimetres.</summary>
	const float SameTargetDistance = 80;

	/// <summary>
	/// How much a robot keeper's chance of predicting a shot increases with each earlier shot to the same target, from 0 to 1.
	/// </summary>
	const float KnownTargetBonus = 0.25f;

	/// <summary>
	/// The minimum distance between the centre of the goal and the point that the tutorial's keeper dives to, in centimetres.
	/// </summary>
	const float MinTutorialMiss = 150;

	readonly Queue<Vector3> lastTargets = new(RememberedTargets);
	float ballToGoalTime;
	Vector3 currentBallTarget;

	void Dive(SShootingParams shot)
	{
		if (PredictShot(shot))
			server.ReceiveOppMsg(GetKeepingParaByBall(shot, -1, Vector3.Zero));
	}

	/// <summary>Calculates when and where the ball will cross the goal line.</summary>
	bool PredictShot(SShootingParams shot)
	{
		if (Ball.GetBall() is not { } ball || Goal.GetGoal() is not { } goal || shot.Direction.Count < 3)
			return false;

		Vector3 start = ball.GetPosition(), velocity = shot.Speed * new Vector3(shot.Direction[0], shot.Direction[1], shot.Direction[2]);
		if (velocity.X < 0.00001f)
		{
			Log.Error("踢球参数错误 前向速度为 0");
			return false;
		}

		var acceleration = new Vector3(
			Player.GetShooterConfig<float>("AccForward") + shot.ForwardAcc,
			-shot.RotSpeed / 1_000_000,
			-Player.GetShooterConfig<float>("BallGravity"));
		if (!Player.GetShooterConfig<bool>("IgnoreAccForward"))
			acceleration += Court.GetCourt()?.WindAcceleration ?? Vector3.Zero;

		var time = AITool.TimeToReach(goal.GetPlaneX() - DistanceBeforeLine - start.X, velocity.X, acceleration.X);
		var arrival = start + velocity * time + acceleration * time * time / 2;
		ballToGoalTime = time;
		currentBallTarget = new(goal.GetPlaneX(), arrival.Y, HeightAfter(start.Z, velocity.Z, acceleration.Z, time));
		return true;
	}

	/// <summary>Returns the height of the ball after a given time, including bounces.</summary>
	static float HeightAfter(float start, float speed, float acceleration, float time)
	{
		var bounceFactor = Player.GetShooterConfig<float>("FloorReboundDecayZ");
		var height = start + speed * time + acceleration * time * time / 2;
		for (var bounces = 0; height < 0; bounces++)
		{
			if (bounces == MaxBounces)
				return 0;
			time += 2 * speed / acceleration;
			speed = MathF.Abs(speed * bounceFactor);
			height = start + time * speed + acceleration * time * time / 2;
		}
		return height;
	}

	/// <summary>Returns a robot keeper's dive for a ball that arrives at a given point. Robots with a low grade make more mistakes.</summary>
	/// <param name="toGoalTime">
	/// The time until the ball reaches the goal, in milliseconds; -1 to use the prediction for the current shot
	/// </param>
	/// <param name="ballToTarget">Where the ball crosses the goal line; zero to use the prediction for the current shot</param>
	public SyncGKeepingCmdMsg GetKeepingParaByBall(SShootingParams shot, float toGoalTime, Vector3 ballToTarget)
	{
		var target = ballToTarget != Vector3.Zero ? ballToTarget : currentBallTarget;
		var keeper = Player.GetKeeper()!;
		var grade = Math.Clamp((int?)keeper.Profile.BasicData?.RobotGrade ?? 1, 1, MaxGrade);
		var isFlawless = Player.GetMyConfig<bool>("UsePerfectAI");
		var canMakeMistakes = Player.GetKeeperConfig<bool>("RobotKeeperUseRandomOffset") && !isFlawless;

		var flightTime = toGoalTime < 0 ? ballToGoalTime : toGoalTime;
		UpdatePredictionAccuracy(target);
		var readChance = (0.1f + 0.8f * grade / MaxGrade) * Predictability(shot, flightTime) + LearnTarget(target)
			+ ExpectedShotBonus * Math.Max(0, PredictionAccuracy);
		var readsShot = Chance.Game.NextSingle() < Math.Min(readChance, MaxReadChance);
		var aim = readsShot || !canMakeMistakes ? target : Misjudge(target, grade);
		var isPreciseDive = readsShot && Chance.Game.NextSingle() >= Player.GetKeeperConfig<float>("RobAccuracyOffsetBySkill");
		if (Player.GetKeeperConfig<bool>("IsJumpOpp") && IsFooled(grade))
		{
			aim.Y = -aim.Y;
			isPreciseDive = true;
		}
		if (ThrowItem.fakeBallTarget is var decoy && decoy != Vector4.Zero
			&& AITool.GetBallArriveGoalTime(shot, DistanceBeforeLine) < DecoyMaxFlight && IsFooled(grade))
		{
			aim = new(decoy.X, decoy.Y, decoy.Z);
			isPreciseDive = true;
		}

		if (PredictionAccuracy < 0 && Chance.Game.NextSingle() < -PredictionAccuracy * WrongSideChance)
		{
			aim.Y = -aim.Y;
			isPreciseDive = true;
		}

		if (Tutorial.Running)
			aim.Y = MathF.CopySign(Math.Max(MathF.Abs(aim.Y), MinTutorialMiss), -aim.Y);

		var dive = new SGKeepingParams { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		keeper.GetDiveParams2(aim, dive, out var diveTime, out _);
		if (!isPreciseDive && canMakeMistakes)
		{
			var earlierBy = MistimeDive(keeper, target, dive, ref diveTime);
			if (!Game.Instance.IsBeginner)
				diveTime += earlierBy;
		}
		return new() { KeepParams = dive, FrameId = DiveFrame(flightTime, diveTime, isFlawless) };
	}

	/// <summary>
	/// Returns how easily a keeper can read a shot. Soft shots are the easiest; hard shots with a lot of curl are the most difficult.
	/// </summary>
	/// <param name="flightTime">The time until the ball reaches the goal, in milliseconds</param>
	static float Predictability(SShootingParams shot, float flightTime)
	{
		const float SoftFlightTime = 900, HardFlightTime = 500, MaxBulge = 250;
		var hardness = Math.Clamp((SoftFlightTime - flightTime) / (SoftFlightTime - HardFlightTime), 0, 1);
		var bulge = MathF.Abs(shot.RotSpeed) / 1_000_000 * flightTime * flightTime / 8;
		var curveShare = Math.Min(bulge / MaxBulge, 1);
		return (1.5f - 1.25f * hardness) * (1 - curveShare * curveShare);
	}

	/// <summary>
	/// In career mode, returns how much better a robot keeper reads this shot because the player has aimed at the same place before. Also
	/// remembers the shot.
	/// </summary>
	float LearnTarget(Vector3 target)
	{
		if (LearningRate == 0)
			return 0;

		var similarShots = lastTargets.Count(last => Vector3.Distance(last, target) < SameTargetDistance);
		if (lastTargets.Count == RememberedTargets)
			lastTargets.Dequeue();
		lastTargets.Enqueue(target);
		return LearningRate * KnownTargetBonus * similarShots;
	}

	static bool IsFooled(int grade) => Player.GetKeeperConfig<float>("RobotJumpOppRate") * 100 - grade > Chance.Game.Next(0, 101);

	/// <summary>Returns a wrong target for a robot keeper's dive: usually too far outside, and too high or too low.</summary>
	static Vector3 Misjudge(Vector3 target, int grade)
	{
		var error = Math.Max(
			Player.GetKeeperConfig<int>("RobAccuracyMin") + Player.GetKeeperConfig<int>("RobAccuracyStep") * grade,
			Player.GetKeeperConfig<int>("RobAccuracyMax"));
		if (error == 0)
			return target;

		float outwardError = error >= 1 ? Chance.Game.Next(0, error) : Uniform(-error, error);
		return target with { Y = target.Y + (target.Y > 0 ? outwardError : -outwardError), Z = target.Z + Uniform(-error, error) };
	}

	/// <summary>Adds a mistake to a robot keeper's dive: too late and too short, at the wrong angle, or too early for a high ball.</summary>
	/// <returns>How much earlier the dive starts, in milliseconds; negative if it starts later</returns>
	static float MistimeDive(Player keeper, Vector3 target, SGKeepingParams dive, ref float diveTime)
	{
		// Limit how late a mistimed dive can start. Otherwise, the ball would arrive before the robot has jumped, and the dive would be useless.
		const float MinLatenessShare = 0.4f, MaxLatenessShare = 0.7f;
		const float HighBall = 150, WrongAngle = 30, ShortDiveFactor = 0.75f;
		switch (Chance.Game.Next(1, target.Z < HighBall ? 3 : 4))
		{
			case 1:
				keeper.GetDiveParams2(target with { Y = target.Y * ShortDiveFactor }, dive, out diveTime, out _);
				return -diveTime * Uniform(MinLatenessShare, MaxLatenessShare);
			case 2:
				var offset = CoordinateSysExt.ToEngineVector3(target - keeper.GetPosition());
				var rotation = Rotations.Around(CoordinateSysExt.ToEngineVector3(-Vector3.UnitX), target.Y > 0 ? WrongAngle : -WrongAngle);
				var wrongTarget = keeper.GetPosition() + CoordinateSysExt.ToMyVector3(Vector3.Transform(offset, rotation));
				keeper.GetDiveParams2(wrongTarget, dive, out diveTime, out _);
				return 0;
			default:
				keeper.GetDiveParams2(target, dive.Clone(), out var exactDiveTime, out _);
				return (int)(2 * Math.Max(diveTime, exactDiveTime));
		}
	}

	/// <summary>Returns the logic frame in which the dive must start to reach the ball in time.</summary>
	static uint DiveFrame(float toGoalTime, float diveTime, bool isFlawless)
	{
		var reactionTime = isFlawless ? 0 : (int)(Player.GetKeeperConfig<float>("RobTimingOffsetBySkill")
			* Math.Abs(Player.GetKeeperConfig<int>("RobTimingMin") - Player.GetKeeperConfig<int>("RobTimingMax")));
		var elapsed = MatchClock.GetFrameTime() - (Ball.GetBall()?.LastShootTime ?? MatchClock.GetFrameTime());
		var frames = Math.Max(0, (reactionTime + toGoalTime - elapsed - diveTime) / 1000 * MatchClock.FrameRate);
		return MatchClock.FrameId + (uint)(Game.Instance.IsBeginner ? (int)(frames / 3) : Math.Ceiling(frames));
	}
}
