using System.Numerics;
using Engine;
using Tests;
using ZT4.Client;

namespace Bench;

/// <summary>Describes how a simulated player plays. Distances are in centimetres.</summary>
/// <param name="AimError">How far a shot ends from its target</param>
/// <param name="SpeedError">How much the speed of a swipe varies, as a fraction</param>
/// <param name="ConsideredTargets">How many targets the player considers before a shot</param>
/// <param name="Anticipation">How well the player allows for wind and moving obstacles, from 0 to 1</param>
/// <param name="MaxWait">How long the player waits for a gap between the obstacles, in seconds</param>
/// <param name="DiveError">How far a dive ends from the ball</param>
/// <param name="TimingError">How much too early or too late a dive starts, in milliseconds</param>
/// <param name="FixedPattern">If set, the player doesn't look: they always shoot at an upper corner, and never dive</param>
sealed record PlayStyle(string Name, float AimError, float SpeedError, int ConsideredTargets, float Anticipation, float MaxWait, float DiveError,
	float TimingError, SwipePattern? FixedPattern = null)
{
	/// <summary>Always shoots into the right corner with full power.</summary>
	public static readonly PlayStyle AlwaysRight = Fixed("right only", Bench.SwipePattern.AlwaysRight);

	/// <summary>Players who swipe comfortably from the ball to a corner, like most beginners.</summary>
	public static readonly PlayStyle Alternating = Fixed("left-right", Bench.SwipePattern.Alternating),
		RepeatAfterGoal = Fixed("same again", Bench.SwipePattern.RepeatAfterGoal);

	public static readonly PlayStyle Average = new("average", 33, 0.32f, 5, 0.7f, 1, 55, 90);

	public static readonly PlayStyle Skilled = new("skilled", 17, 0.16f, 12, 0.85f, 3, 28, 45);

	public static readonly PlayStyle[] All = [AlwaysRight, Alternating, RepeatAfterGoal, Average, Skilled];

	static PlayStyle Fixed(string name, SwipePattern pattern) => new(name, 10, 0, 0, 0, 0, 0, 0, pattern);
}

/// <summary>How a player who doesn't look chooses between the two upper corners.</summary>
enum SwipePattern
{
	AlwaysRight,
	Alternating,
	/// <summary>Chooses the same corner again after a goal, and the other one after a miss.</summary>
	RepeatAfterGoal,
}

/// <summary>Plays career tasks in the real game with simulated mouse input.</summary>
sealed class CareerPlayer(GameUnderTest game)
{
	/// <summary>How long the player looks before a shot, in seconds.</summary>
	const double ReactionTime = 0.35;

	/// <summary>How long it takes from the swipe to the kick, in seconds.</summary>
	const float RunUpTime = 0.95f;

	/// <summary>The minimum speed of the simulated swipes, in pixels per millisecond.</summary>
	const float MinSwipeSpeed = 0.7f;

	/// <summary>A way to shoot: either hard and straight, or softly over an obstacle.</summary>
	/// <param name="SwipeSpeed">The speed of the swipe, in pixels per millisecond</param>
	/// <param name="FlightTime">How long the ball flies, in seconds</param>
	readonly record struct ShotType(float SwipeSpeed, float FlightTime);

	static readonly ShotType hard = new(2.5f, 0.7f), soft = new(1.35f, 1.05f);

	/// <summary>How much the player avoids soft shots. They are easier to save, so this is higher against a keeper.</summary>
	static float SoftShotPenalty => Career.NeedRobot() ? 0.8f : 0.2f;

	/// <summary>How much earlier than the ball the keeper should arrive, and how long a click takes, in milliseconds.</summary>
	const float DiveLead = 90, ClickDuration = 66;

	const float CentimetresPerMetre = Constants.COORDINATE_SCALE, SafeDistance = 0.35f;

	readonly Dictionary<Node, (Vector3 Position, double Time, Vector3 Speed)> observed = [];

	/// <summary>The targets of the last shots. Keepers remember them, so the player avoids them.</summary>
	readonly Queue<Vector3> lastTargets = [];
	PlayStyle style = PlayStyle.AlwaysRight;
	Random random = new();
	double readySince;
	Ball? handledBall;
	bool swipesLeft, swiped;
	int lastPoints;
	double? diveTime;
	Vector3 diveTarget;

	static PVEServer Career => PVEServer.Instance;

	static bool IsKeeping => Career.CurrLevelInfo!.mode == PveMode.Keeping;

	/// <summary>How long the player could only wait during the task, because no ball was ready or in the air; in seconds.</summary>
	public double WaitingSeconds { get; private set; }

	public void StartTry(PlayStyle style, Random random)
	{
		(this.style, this.random) = (style, random);
		(readySince, handledBall, diveTime, WaitingSeconds, lastPoints) = (0, null, null, 0, 0);
		observed.Clear();
	}

	/// <summary>Tells a player with a fixed pattern whether their last shot was a goal, so that they can choose the next corner.</summary>
	public void ObserveResult(bool scored)
	{
		if (swiped)
			swipesLeft ^= style.FixedPattern == SwipePattern.Alternating || style.FixedPattern == SwipePattern.RepeatAfterGoal && !scored;
		swiped = false;
	}

	/// <summary>Plays the next frame. Clicks and swipes take several frames.</summary>
	public void Update()
	{
		ObserveMovingObjects();
		var flying = Ball.ActiveBalls.Append(Ball.GetBall()).Any(static b => b is { BallState: not BallState.Ready, BallResult: BallResult.Unknow });
		var ready = !IsKeeping && Player.GetShooter() is { haveOperateChance: true } && Ball.GetBall() is { BallState: BallState.Ready };
		if (!flying && !ready && Player.GetShooter()?.GetAnimationCurrentClipId() is AnimationId.ShooterReady or AnimationId.Idle)
			WaitingSeconds += game.FrameTime;
		if (IsKeeping)
			Keep();
		else if (ready)
			Shoot();
		else
			readySince = 0;
		game.Frame();
	}

	// Like a person, the player can only estimate the speed of moving objects by watching them.
	void ObserveMovingObjects()
	{
		foreach (var node in World.All<PveObstacle>().Where(static o => !o.Gone && o.Moves).Select(static o => o.Node)
			.Concat(World.All<PveBazi>().Where(static b => !b.Gone).Select(static b => b.Node)))
		{
			var speed = observed.TryGetValue(node, out var last) && game.Now > last.Time
				? (node.Position - last.Position) / (float)(game.Now - last.Time)
				: Vector3.Zero;
			observed[node] = (node.Position, game.Now, speed);
		}
	}

	// Shots

	void Shoot()
	{
		if (readySince == 0)
			readySince = game.Now;
		if (game.Now < readySince + ReactionTime)
			return;
		if (style.FixedPattern is { } pattern)
		{
			SwipeAtCorner(pattern);
			return;
		}
		var (aim, type, isPathClear) = ChooseShot();
		if (!isPathClear && game.Now < readySince + ReactionTime + style.MaxWait)
			return;

		readySince = 0;
		aim += new Vector3(0, style.AimError * NextNormal(), style.AimError * NextNormal());
		aim.Z = Math.Max(aim.Z, Ball.BallRadius);
		Vector2 from = MatchUnderTest.OnScreen(Ball.GetBall()!.GetPosition()), to = MatchUnderTest.OnScreen(aim);
		var swipeSpeed = Math.Max(type.SwipeSpeed * (1 + style.SpeedError * NextNormal()), MinSwipeSpeed) * 1000;
		if (Basket is { } basket)
		{
			var aboveBasket = CoordinateSysExt.ToMyVector3(basket.Center + new Vector3(0, LobHeight, 0));
			var top = Vector2.Lerp(from, to, 0.5f) with { Y = MatchUnderTest.OnScreen(aboveBasket).Y };
			game.Swipe((Vector2.Distance(from, top) + Vector2.Distance(top, to)) / swipeSpeed, from, top, to);
		}
		else
			game.Swipe(Vector2.Distance(from, to) / swipeSpeed, from, to);
	}

	/// <summary>How far above the basket a lob must rise, in metres.</summary>
	const float LobHeight = 1.2f;

	static Bounds? Basket =>
		Career.CurrLevelInfo!.advancedSettings.Exists(static s => s.data.Get<string>("model") == "basket") ? Goal.GetGoal()!.GoalBounds : null;

	/// <summary>Shoots at the corner of a normal goal, even if the task has another target.</summary>
	void SwipeAtCorner(SwipePattern pattern)
	{
		const float CornerDistance = 300, CornerHeight = 190, RelaxedSwipeTime = 0.33f;
		ObserveResult(Career.Points > lastPoints);
		lastPoints = Career.Points;
		(readySince, swiped) = (0, true);
		var aim = new Vector3(Goal.GetGoal()!.GetPlaneX(), (swipesLeft ? CornerDistance : -CornerDistance) + style.AimError * NextNormal(),
			CornerHeight + style.AimError * NextNormal());
		Vector2 from = MatchUnderTest.OnScreen(Ball.GetBall()!.GetPosition()), to = MatchUnderTest.OnScreen(aim);
		var swipeTime = pattern == SwipePattern.AlwaysRight ? Vector2.Distance(from, to) / (hard.SwipeSpeed * 1000) : RelaxedSwipeTime;
		game.Swipe(swipeTime, from, to);
	}

	/// <summary>Returns the best of the considered shots, and whether the player expects it to pass all obstacles.</summary>
	(Vector3 Aim, ShotType Type, bool IsPathClear) ChooseShot()
	{
		// Ghost balls fly through all obstacles.
		List<PveObstacle> obstacles =
			Ball.GetBall() is { IsKinematic: true } ? [] : [.. World.All<PveObstacle>().Where(static o => !o.Gone)];
		var (best, bestType, bestScore) = (Vector3.Zero, hard, float.MinValue);
		for (var i = 0; i < style.ConsideredTargets; i++)
		{
			var target = Career.CurrLevelInfo!.mode switch
			{
				PveMode.Target => PredictPosition(World.All<PveBazi>().Single(static b => !b.Gone).Node.GetBelow<Collider>()!),
				PveMode.KnockDown => World.All<Collider>().Single(static c => c.Node.Name == "Body").WorldBounds.Center,
				_ => GetRandomPointInGoal(),
			};
			foreach (var type in (ReadOnlySpan<ShotType>)[hard, soft])
			{
				var gap = obstacles.Count == 0 ? SafeDistance : obstacles.Min(b => GetClearance(b, target, type.FlightTime));
				var score = Math.Min(gap, SafeDistance) - (type == soft ? SoftShotPenalty : 0) + (gap > 0 ? 0 : -1)
					+ (Career.NeedRobot() ? RateDistanceToKeeper(target) : 0);
				if (score > bestScore)
					(best, bestType, bestScore) = (target, type, score);
			}
		}
		lastTargets.Enqueue(best);
		if (lastTargets.Count > 5)
			lastTargets.Dequeue();
		var wind = Court.GetCourt()!.WindAcceleration * (bestType.FlightTime * 1000 * bestType.FlightTime * 1000 / 2);
		return (CoordinateSysExt.ToMyVector3(best) - wind.ResetX() * style.Anticipation, bestType,
			bestScore > (bestType == soft ? -SoftShotPenalty : 0) + SafeDistance / 2);
	}

	/// <summary>Prefers targets that are far from the keeper's chest and from the targets of the last shots.</summary>
	float RateDistanceToKeeper(Vector3 target) =>
		0.15f * Vector2.Distance(new(target.X, target.Y), new(0, 1)) - 0.15f * lastTargets.Count(last => Vector3.Distance(last, target) < 0.8f);

	Vector3 GetRandomPointInGoal()
	{
		const float FrameMargin = 0.4f, AboveGrass = 0.2f;
		var goal = Goal.GetGoal()!;
		var (box, mouth) = (goal.GetCollideBox(), goal.GoalBounds);
		if (mouth.Size.X < 2)
			return mouth.Center;
		Vector3 low = -box.Extends + new Vector3(FrameMargin, AboveGrass, 0), high = box.Extends - new Vector3(FrameMargin, FrameMargin, 0);
		return box.Center + Vector3.Transform(new(low.X + (high.X - low.X) * random.NextSingle(),
			low.Y + (high.Y - low.Y) * random.NextSingle(), low.Z), box.Rotation);
	}

	/// <summary>Predicts where a target board will be when the ball arrives. Moving boards turn around at the posts.</summary>
	Vector3 PredictPosition(Collider board)
	{
		var (bounds, mouth) = (board.WorldBounds, Goal.GetGoal()!.GoalBounds);
		var speed = observed.TryGetValue(World.All<PveBazi>().Single(static b => !b.Gone).Node, out var move) ? move.Speed : Vector3.Zero;
		var at = bounds.Center + speed * (RunUpTime + hard.FlightTime) * style.Anticipation;
		var room = Vector3.Max(mouth.Size / 2 - bounds.Size / 2, Vector3.Zero);
		return speed == Vector3.Zero ? at : Vector3.Clamp(at, mouth.Center - room, mouth.Center + room) with { Z = at.Z };
	}

	/// <summary>
	/// Returns the distance between the ball's path and an obstacle, in metres. It's negative if the ball would hit the obstacle.
	/// </summary>
	float GetClearance(PveObstacle obstacle, Vector3 target, float flightTime)
	{
		var ball = Ball.GetBall()!.Node.Position;
		var gravityDrop = Player.GetShooterConfig<float>("BallGravity") * 1000 * 1000 / CentimetresPerMetre * flightTime * flightTime / 2;
		var gap = float.MaxValue;
		foreach (var collider in obstacle.Node.AllBelow<Collider>())
		{
			var bounds = collider.WorldBounds;
			for (var i = 0; i <= 2; i++)
			{
				var along = (bounds.Min.Z + bounds.Size.Z * i / 2 - ball.Z) / (target.Z - ball.Z);
				if (along is < 0 or > 1)
					continue;
				var at = Vector3.Lerp(ball, target, along) + new Vector3(0, gravityDrop * along * (1 - along), 0);
				var shift = obstacle.Moves ? PredictShift(obstacle, bounds.Center.X, RunUpTime + flightTime * along) : 0;
				var outside = Vector3.Max(Vector3.Abs(at - bounds.Center - new Vector3(shift, 0, 0)) - bounds.Size / 2, Vector3.Zero) with { Z = 0 };
				gap = Math.Min(gap, outside.Length() - Ball.BallRadius / CentimetresPerMetre);
			}
		}
		return gap;
	}

	float PredictShift(PveObstacle obstacle, float from, float seconds)
	{
		var to = from + (observed.TryGetValue(obstacle.Node, out var move) ? move.Speed.X : 0) * seconds;
		var end = MathF.Abs(obstacle.PathStart.X);
		if (MathF.Abs(to) > end)
			to = obstacle.type == "car" ? to - 2 * end * MathF.Sign(to) : 2 * end * MathF.Sign(to) - to;
		return (to - from) * style.Anticipation;
	}

	// Saves

	void Keep()
	{
		if (diveTime is { } moment)
		{
			if (game.Now < moment)
				return;
			diveTime = null;
			var at = MatchUnderTest.OnScreen(diveTarget);
			Pointer.Push(new(at, true, game.Now));
			game.Frame();
			Pointer.Push(new(at, false, game.Now));
			return;
		}
		var ball = Ball.ActiveBalls.Append(Ball.GetBall())
			.FirstOrDefault(static b => b is { BallState: BallState.Flying, BallResult: BallResult.Unknow, Speed.X: > 0 });
		if (ball == null || ball == handledBall || Player.GetKeeper() is not { } keeper)
			return;
		handledBall = ball;
		if (style.FixedPattern != null)
			return;
		var from = keeper.GetPosition();
		var flightTime = (from.X - ball.GetPosition().X) / ball.Speed.X;
		var arrival = ball.GetFuturePosition(flightTime);
		diveTarget = new(from.X, arrival.Y + style.DiveError * NextNormal(), Math.Max(0, arrival.Z + style.DiveError * NextNormal()));
		Zt4Proto.SGKeepingParams dive = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		keeper.GetDiveParams(from + (diveTarget - from) * Player.GetKeeperConfig<float>("Att_LeapingScale"), dive, out var diveDuration);
		diveTime = game.Now + (flightTime - diveDuration - DiveLead - ClickDuration + style.TimingError * NextNormal()) / 1000;
	}

	float NextNormal() => MathF.Sqrt(-2 * MathF.Log(1 - random.NextSingle())) * MathF.Cos(2 * MathF.PI * random.NextSingle());
}
