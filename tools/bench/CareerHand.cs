using System.Numerics;
using Engine;
using Tests;
using ZT4.Client;

namespace Bench;

/// <summary>How somebody plays who has only his eyes and a mouse. Lengths are game units, a hundredth of a metre.</summary>
/// <param name="Aim">how far from its aim a flick ends</param>
/// <param name="Rush">how unevenly hard he flicks</param>
/// <param name="Looks">places that he considers before a shot</param>
/// <param name="Wind">share of the wind, and of a thing's way, that he reckons with</param>
/// <param name="Patience">seconds that he waits for a gap</param>
/// <param name="Place">how far beside the ball he touches in goal</param>
/// <param name="Moment">milliseconds by which he touches too early or too late</param>
/// <param name="Corner">null for who looks; else he always flicks at an upper corner, and in goal he just stands there</param>
sealed record Skill(string Name, float Aim, float Rush, int Looks, float Wind, float Patience, float Place, float Moment, Corner? Corner = null)
{
	/// <summary>As hard as he can, always to the right.</summary>
	public static readonly Skill Same = Flicks("same flick", Bench.Corner.Right);

	/// <summary>What everybody finds: easily from the ball into a corner.</summary>
	public static readonly Skill InTurn = Flicks("in turn", Bench.Corner.InTurn), Scored = Flicks("what scored", Bench.Corner.WhatScored);

	public static readonly Skill Ordinary = new("ordinary", 33, 0.32f, 5, 0.7f, 1, 55, 90);

	public static readonly Skill Good = new("skilled", 17, 0.16f, 12, 0.85f, 3, 28, 45);

	public static readonly Skill[] All = [Same, InTurn, Scored, Ordinary, Good];

	static Skill Flicks(string name, Corner corner) => new(name, 10, 0, 0, 0, 0, 0, 0, corner);
}

/// <summary>At which upper corner somebody flicks who does not look.</summary>
enum Corner
{
	Right,
	InTurn,
	/// <summary>The same again after a goal, the other one after a miss.</summary>
	WhatScored,
}

/// <summary>Plays career tasks in the real game, by touches alone.</summary>
sealed class CareerHand(GameUnderTest game)
{
	/// <summary>Seconds that anybody looks before he shoots, and from his flick to the kick.</summary>
	const double Look = 0.35;
	const float Run = 0.95f;

	/// <summary>Pixels a millisecond of the slowest flick that still is a shot.</summary>
	const float SlowestFlick = 0.7f;

	/// <summary>Two ways to shoot: hard, and softly over something.</summary>
	/// <param name="Flick">pixels a millisecond</param>
	/// <param name="Flight">seconds</param>
	readonly record struct Force(float Flick, float Flight);

	static readonly Force hard = new(2.5f, 0.7f), soft = new(1.35f, 1.05f);

	/// <summary>How much less he likes a soft shot. Keepers read it.</summary>
	static float Worse => Career.NeedRobot() ? 0.8f : 0.2f;

	/// <summary>Milliseconds by which a keeper is best in the air before the ball comes, and that a click takes.</summary>
	const float Early = 90, Click = 66;

	const float Unit = Constants.COORDINATE_SCALE, Margin = 0.35f;

	readonly Dictionary<Node, (Vector3 At, double When, Vector3 Speed)> seen = [];
	/// <summary>Where his last shots went: a keeper remembers them, so he looks for another place.</summary>
	readonly Queue<Vector3> used = [];
	Skill skill = Skill.Same;
	Random luck = new();
	double readySince;
	Ball? dived;
	bool flicksLeft, flicked;
	int goals;
	double? leapAt;
	Vector3 leapTo;

	static PVEServer Career => PVEServer.Instance;

	static bool Keeps => Career.CurrLevelInfo!.mode == PveMode.Keeping;

	/// <summary>Seconds of the task in which he could only wait: nothing to shoot, and no ball in the air.</summary>
	public double Waited { get; private set; }

	public void Begin(Skill skill, Random luck)
	{
		(this.skill, this.luck) = (skill, luck);
		(readySince, dived, leapAt, Waited, goals) = (0, null, null, 0, 0);
		seen.Clear();
	}

	/// <summary>What he knows of his last shot when he flicks again, in this task or at the next try.</summary>
	public void See(bool scored)
	{
		if (flicked)
			flicksLeft ^= skill.Corner == Corner.InTurn || skill.Corner == Corner.WhatScored && !scored;
		flicked = false;
	}

	/// <summary>One frame, or a touch or flick that takes several.</summary>
	public void Act()
	{
		Watch();
		var flying = Ball.ActiveBalls.Append(Ball.GetBall()).Any(static b => b is { BallState: not BallState.Ready, BallResult: BallResult.Unknow });
		var ready = !Keeps && Player.GetShooter() is { haveOperateChance: true } && Ball.GetBall() is { BallState: BallState.Ready };
		if (!flying && !ready && Player.GetShooter()?.GetAnimationCurrentClipId() is AnimationId.ShooterReady or AnimationId.Idle)
			Waited += game.FrameTime;
		if (Keeps)
			Keep();
		else if (ready)
			Shoot();
		else
			readySince = 0;
		game.Frame();
	}

	// He sees how fast things move by watching them.
	void Watch()
	{
		foreach (var node in World.All<PveObstacle>().Where(static o => !o.Gone && o.Moves).Select(static o => o.Node).Concat(World.All<PveBazi>().Where(static b => !b.Gone).Select(static b => b.Node)))
		{
			var speed = seen.TryGetValue(node, out var last) && game.Now > last.When ? (node.Position - last.At) / (float)(game.Now - last.When) : Vector3.Zero;
			seen[node] = (node.Position, game.Now, speed);
		}
	}

	// Shots

	void Shoot()
	{
		if (readySince == 0)
			readySince = game.Now;
		if (game.Now < readySince + Look)
			return;
		if (skill.Corner is { } corner)
		{
			Flick(corner);
			return;
		}
		var (aim, force, free) = Choose();
		if (!free && game.Now < readySince + Look + skill.Patience)
			return;

		readySince = 0;
		aim += new Vector3(0, skill.Aim * Normal(), skill.Aim * Normal());
		aim.Z = Math.Max(aim.Z, Ball.BallRadius);
		Vector2 from = Duel.OnScreen(Ball.GetBall()!.GetPosition()), to = Duel.OnScreen(aim);
		var pace = Math.Max(force.Flick * (1 + skill.Rush * Normal()), SlowestFlick) * 1000;
		if (Basket is { } basket)
		{
			var top = Vector2.Lerp(from, to, 0.5f) with { Y = Duel.OnScreen(CoordinateSysExt.ToMyVector3(basket.Center + new Vector3(0, Lob, 0))).Y };
			game.Swipe((Vector2.Distance(from, top) + Vector2.Distance(top, to)) / pace, from, top, to);
		}
		else
			game.Swipe(Vector2.Distance(from, to) / pace, from, to);
	}

	/// <summary>Metres over the basket that a lob has to rise.</summary>
	const float Lob = 1.2f;

	static Bounds? Basket => Career.CurrLevelInfo!.advancedSettings.Exists(static s => s.data.Get<string>("model") == "basket") ? Goal.GetGoal()!.GoalBounds : null;

	/// <summary>Where a usual goal has its corner, also when a bin or a tyre stands there.</summary>
	void Flick(Corner corner)
	{
		const float Aside = 300, Height = 190, Easily = 0.33f;
		See(Career.Points > goals);
		goals = Career.Points;
		(readySince, flicked) = (0, true);
		var aim = new Vector3(Goal.GetGoal()!.GetPlaneX(), (flicksLeft ? Aside : -Aside) + skill.Aim * Normal(), Height + skill.Aim * Normal());
		Vector2 from = Duel.OnScreen(Ball.GetBall()!.GetPosition()), to = Duel.OnScreen(aim);
		game.Swipe(corner == Corner.Right ? Vector2.Distance(from, to) / (hard.Flick * 1000) : Easily, from, to);
	}

	/// <summary>The shot that he likes best of those that he considers, and whether he thinks that its way is open.</summary>
	(Vector3 Aim, Force Force, bool Free) Choose()
	{
		// A ghost ball flies through all of them.
		List<PveObstacle> blocks = Ball.GetBall() is { IsKinematic: true } ? [] : [.. World.All<PveObstacle>().Where(static o => !o.Gone)];
		var (best, how, most) = (Vector3.Zero, hard, float.MinValue);
		for (var i = 0; i < skill.Looks; i++)
		{
			var place = Career.CurrLevelInfo!.mode switch
			{
				PveMode.Target => Ahead(World.All<PveBazi>().Single(static b => !b.Gone).Node.GetBelow<Collider>()!),
				PveMode.KnockDown => World.All<Collider>().Single(static c => c.Node.Name == "Body").WorldBounds.Center,
				_ => InMouth(),
			};
			foreach (var force in (ReadOnlySpan<Force>)[hard, soft])
			{
				var gap = blocks.Count == 0 ? Margin : blocks.Min(b => Gap(b, place, force.Flight));
				var worth = Math.Min(gap, Margin) - (force == soft ? Worse : 0) + (gap > 0 ? 0 : -1) + (Career.NeedRobot() ? PastKeeper(place) : 0);
				if (worth > most)
					(best, how, most) = (place, force, worth);
			}
		}
		used.Enqueue(best);
		if (used.Count > 5)
			used.Dequeue();
		var wind = Court.GetCourt()!.WindAcceleration * (how.Flight * 1000 * how.Flight * 1000 / 2);
		return (CoordinateSysExt.ToMyVector3(best) - wind.ResetX() * skill.Wind, how, most > (how == soft ? -Worse : 0) + Margin / 2);
	}

	/// <summary>Far from the keeper's chest, and not where the last shots went.</summary>
	float PastKeeper(Vector3 place) => 0.15f * Vector2.Distance(new(place.X, place.Y), new(0, 1)) - 0.15f * used.Count(last => Vector3.Distance(last, place) < 0.8f);

	Vector3 InMouth()
	{
		const float Inside = 0.4f, AboveGrass = 0.2f;
		var goal = Goal.GetGoal()!;
		var (box, mouth) = (goal.GetCollideBox(), goal.GoalBounds);
		if (mouth.Size.X < 2)
			return mouth.Center;
		Vector3 low = -box.Extends + new Vector3(Inside, AboveGrass, 0), high = box.Extends - new Vector3(Inside, Inside, 0);
		return box.Center + Vector3.Transform(new(low.X + (high.X - low.X) * luck.NextSingle(), low.Y + (high.Y - low.Y) * luck.NextSingle(), low.Z), box.Rotation);
	}

	/// <summary>Where a board will hang when the ball comes. Those that move turn back at the posts.</summary>
	Vector3 Ahead(Collider board)
	{
		var (bounds, mouth) = (board.WorldBounds, Goal.GetGoal()!.GoalBounds);
		var speed = seen.TryGetValue(World.All<PveBazi>().Single(static b => !b.Gone).Node, out var move) ? move.Speed : Vector3.Zero;
		var at = bounds.Center + speed * (Run + hard.Flight) * skill.Wind;
		var room = Vector3.Max(mouth.Size / 2 - bounds.Size / 2, Vector3.Zero);
		return speed == Vector3.Zero ? at : Vector3.Clamp(at, mouth.Center - room, mouth.Center + room) with { Z = at.Z };
	}

	/// <summary>Metres between the ball's way and a thing; below 0 when it is in the way.</summary>
	float Gap(PveObstacle thing, Vector3 place, float flight)
	{
		var ball = Ball.GetBall()!.Node.Position;
		var arc = Player.GetShooterConfig<float>("BallGravity") * 1000 * 1000 / Unit * flight * flight / 2;
		var gap = float.MaxValue;
		foreach (var collider in thing.Node.AllBelow<Collider>())
		{
			var bounds = collider.WorldBounds;
			for (var i = 0; i <= 2; i++)
			{
				var along = (bounds.Min.Z + bounds.Size.Z * i / 2 - ball.Z) / (place.Z - ball.Z);
				if (along is < 0 or > 1)
					continue;
				var at = Vector3.Lerp(ball, place, along) + new Vector3(0, arc * along * (1 - along), 0);
				var shift = thing.Moves ? Shift(thing, bounds.Center.X, Run + flight * along) : 0;
				var outside = Vector3.Max(Vector3.Abs(at - bounds.Center - new Vector3(shift, 0, 0)) - bounds.Size / 2, Vector3.Zero) with { Z = 0 };
				gap = Math.Min(gap, outside.Length() - Ball.BallRadius / Unit);
			}
		}
		return gap;
	}

	float Shift(PveObstacle thing, float from, float seconds)
	{
		var to = from + (seen.TryGetValue(thing.Node, out var move) ? move.Speed.X : 0) * seconds;
		var end = MathF.Abs(thing.Start.X);
		if (MathF.Abs(to) > end)
			to = thing.type == "car" ? to - 2 * end * MathF.Sign(to) : 2 * end * MathF.Sign(to) - to;
		return (to - from) * skill.Wind;
	}

	// Saves

	void Keep()
	{
		if (leapAt is { } moment)
		{
			if (game.Now < moment)
				return;
			leapAt = null;
			var at = Duel.OnScreen(leapTo);
			Pointer.Push(new(at, true, game.Now));
			game.Frame();
			Pointer.Push(new(at, false, game.Now));
			return;
		}
		if (Ball.ActiveBalls.Append(Ball.GetBall()).FirstOrDefault(static b => b is { BallState: BallState.Flying, BallResult: BallResult.Unknow, Speed.X: > 0 }) is not { } ball
			|| ball == dived || Player.GetKeeper() is not { } keeper)
			return;
		dived = ball;
		if (skill.Corner != null)
			return;
		var from = keeper.GetPosition();
		var flight = (from.X - ball.GetPosition().X) / ball.Speed.X;
		var comes = ball.GetFuturePosition(flight);
		leapTo = new(from.X, comes.Y + skill.Place * Normal(), Math.Max(0, comes.Z + skill.Place * Normal()));
		Zt4Proto.SGKeepingParams dive = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		keeper.GetDiveParams(from + (leapTo - from) * Player.GetKeeperConfig<float>("Att_LeapingScale"), dive, out var time);
		leapAt = game.Now + (flight - time - Early - Click + skill.Moment * Normal()) / 1000;
	}

	float Normal() => MathF.Sqrt(-2 * MathF.Log(1 - luck.NextSingle())) * MathF.Cos(2 * MathF.PI * luck.NextSingle());
}
