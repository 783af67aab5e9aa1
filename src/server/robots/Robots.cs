using Zt4Proto;

namespace Server;

/// <summary>
/// Manages the robots. Permanent robots fill leagues, leaderboards and clubs, and also play matches. Temporary robots are created for a
/// single match.
/// </summary>
sealed class Robots
{
	/// <summary>The highest id that a robot can have, because higher ids belong to human players.</summary>
	const uint LastId = 100000;

	/// <summary>
	/// The maximum number of temporary robots in memory. They are kept after their match, so that players can still view the profile of
	/// their last opponent.
	/// </summary>
	const int MaxTemporary = 500;

	readonly World world;
	readonly RobotFactory factory;
	readonly long[] fans;
	readonly double maxFansDeviation;
	readonly Dictionary<uint, Player> temporary = [];

	/// <summary>
	/// The database records of robots that have won or lost fans. All other robots are generated from their ids when they are needed.
	/// </summary>
	readonly Records<Player> records;
	readonly HashSet<long> storedIds = [];
	uint lastTemporary;

	/// <summary>The league level of each robot that can take part in leagues, loaded on first use.</summary>
	int[]? leagueLevels;

	public int Count => fans.Length;

	public Robots(World world, ServerOptions options)
	{
		this.world = world;
		factory = new(world.Catalogues, Path.Combine(options.ContentFolder, "DataDesign"));
		maxFansDeviation = world.Settings.Number("robot", "fans_spread");
		records = world.AddRecords("robot", Player.Parser, r => r.AddDefaults());

		fans = new long[world.Settings.Int("robot", "players")];
		for (var i = 0; i < fans.Length; i++)
			fans[i] = factory.Fans((uint)i + 1);
		var saved = world.Store.Query("SELECT id, data FROM robot", r => (r.GetInt64(0), Player.Parser.ParseFrom(r.GetFieldValue<byte[]>(1))));
		foreach (var (id, robot) in saved)
			if (id <= fans.Length && storedIds.Add(id))
				fans[id - 1] = robot.Fans;
	}

	/// <summary>
	/// Returns the robot with this id, or null if it doesn't exist. A robot that was created for a single match may already have been
	/// deleted.
	/// </summary>
	public Player? Find(uint id) => !IsPermanent(id) ? temporary.GetValueOrDefault(id)
		: storedIds.Contains(id) && records.Find(id) is { } robot ? robot
		: factory.Create(id, fans[id - 1]);

	/// <summary>Chooses random robots to fill a league group, and returns their ids. Prefers robots of the given league level.</summary>
	public uint[] PickForLeague(int count, int league)
	{
		leagueLevels ??= [.. Enumerable.Range(1, Count).Select(id => Find((uint)id)!.League.Level)];
		uint[] all = [.. Enumerable.Range(1, Count).Select(static id => (uint)id)];
		world.Random.Shuffle(all);
		return [.. all.OrderBy(id => leagueLevels[id - 1] != league).Take(count)];
	}

	public bool IsPermanent(uint id) => id > 0 && id <= fans.Length;

	/// <summary>Creates the profile of a robot opponent whose strength matches the player's results.</summary>
	/// <param name="robot">The robot to use, or null to choose one with a similar number of fans</param>
	public PlayerData CreateOpponent(Player player, StadiumItem stadium, Player? robot = null)
	{
		var grade = Math.Clamp(player.Matches.RobotGrade, (int)stadium.MinRobotLv, (int)stadium.MaxRobotLv);
		robot ??= FindSimilar(player.Fans) ?? CreateTemporary(player.Fans);

		var card = world.Profiles.Message(robot, Matches.OpponentMask);
		card.IsRobot = true;
		card.RobotGrade = (uint)grade;
		card.IsOnline = true;
		card.Attributes = Attributes(grade);
		return card;
	}

	Player? FindSimilar(long targetFans)
	{
		List<uint> similarRobots = [];
		for (var i = 0; i < fans.Length; i++)
			if (Math.Abs(fans[i] - targetFans) <= targetFans * maxFansDeviation)
				similarRobots.Add((uint)i + 1);
		return similarRobots.Count == 0 ? null : Find(similarRobots[world.Random.Next(similarRobots.Count)]);
	}

	/// <summary>Creates a temporary robot with a new id, because the client caches portraits by id.</summary>
	Player CreateTemporary(long targetFans)
	{
		var first = (uint)fans.Length + 1;
		lastTemporary = lastTemporary < first || lastTemporary >= LastId ? first + (uint)world.Random.Next((int)(LastId - first)) : lastTemporary + 1;
		var randomFactor = 1 + maxFansDeviation * (2 * world.Random.NextDouble() - 1);
		var robot = factory.Create(lastTemporary, (long)(targetFans * randomFactor) + world.Random.Next(30));
		if (temporary.Count >= MaxTemporary)
			temporary.Clear();
		return temporary[robot.Id] = robot;
	}

	FinalAttr Attributes(int grade)
	{
		var average = world.Settings.Number("robot", "attribute_base") + grade * world.Settings.Number("robot", "attribute_step");
		var spread = world.Settings.Number("robot", "attribute_spread");
		int Draw() => (int)Math.Round(average * (1 + spread * (2 * world.Random.NextDouble() - 1)));

		return new()
		{
			Power = Draw(),
			Reaction = Draw(),
			Accuracy = Draw(),
			LeftCurl = Draw(),
			RightCurl = Draw(),
			Elevation = Draw(),
			Diving = Draw(),
			Endurance = Draw(),
			InitialPassion = Draw(),
			SideStep = Draw(),
			BallHolding = Draw(),
			PassionIncrease = Draw(),
			SpeedChart = Draw(),
		};
	}

	public long Fans(uint id) => fans[id - 1];

	/// <summary>
	/// Robots appear online for several hours each day. Returns how many seconds ago a robot last came online, and for how many seconds it
	/// stays online.
	/// </summary>
	(long SecondsSinceLogin, long Duration) OnlinePeriod(uint id)
	{
		const int Shortest = 4 * 3600, Longest = 10 * 3600;
		var random = new Random((int)id);
		return ((world.Now + random.Next(86400)) % 86400, random.Next(Shortest, Longest));
	}

	public bool IsOnline(uint id) => IsPermanent(id) && OnlinePeriod(id) is var (secondsSinceLogin, duration) && secondsSinceLogin < duration;

	/// <summary>
	/// Returns the invented time at which a robot was last online, as Unix time in seconds. Returns null for human players and for robots
	/// that were created for a single match.
	/// </summary>
	public long? LastSeen(uint id) =>
		!IsPermanent(id) ? null
		: OnlinePeriod(id) is var (secondsSinceLogin, duration) && secondsSinceLogin < duration ? world.Now
		: world.Now - secondsSinceLogin + duration;

	public void AddFans(uint id, int change)
	{
		if (!IsPermanent(id) || Find(id) is not { } robot)
			return;

		robot.Fans = Math.Max(0, robot.Fans + change);
		fans[id - 1] = robot.Fans;
		if (storedIds.Add(id))
			records.Add(id, robot);
	}
}
