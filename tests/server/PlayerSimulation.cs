using Zt4Proto;

namespace Tests;

/// <summary>Simulates players on one server, in simulated time. Use SEED=7 for other random behaviour.</summary>
sealed class PlayerSimulation : IDisposable
{
	/// <summary>The length of a simulation step, in seconds.</summary>
	public const double StepTime = 0.5;

	readonly Dictionary<string, Person> people = [];
	readonly List<RandomPlayer> randomPlayers = [];

	public ServerUnderTest Server { get; } = new(("settings.csv", "LoginMsg,accounts_an_hour,10", "LoginMsg,accounts_an_hour,100000"));

	public Observer Observer { get; }

	/// <summary>The time since the start of the simulation, in seconds.</summary>
	public double Now { get; private set; }

	public IReadOnlyCollection<Person> People => people.Values;

	public IEnumerable<SimulatedClient> Clients =>
		people.Values.Select(static person => person.Client).Concat(randomPlayers.Select(static other => other.Client));

	/// <summary>The number of players who are online.</summary>
	public int OnlineCount => Clients.Count(static client => client.IsOnline);

	/// <param name="friendPairs">Number of pairs of friends among the players</param>
	/// <param name="randomPlayerCount">Number of additional players who do random things</param>
	/// <param name="areNew">Whether the players have never played a match</param>
	public PlayerSimulation(int count, int friendPairs, int randomPlayerCount, int seed, bool areNew = false)
	{
		Random random = new(seed);
		Observer = new(this);
		for (var i = 1; i <= count; i++)
		{
			var client = Register(i <= 2 * friendPairs ? $"Friend{i}" : $"Guest{i}");
			people[client.Name] = new(this, client, random) { IsPushy = i == count && i > 2 * friendPairs && !areNew };
		}
		for (var i = 1; i <= randomPlayerCount; i++)
			randomPlayers.Add(new(this, Register($"Restless{i}"), random));
		foreach (var pair in people.Values.Take(2 * friendPairs).Chunk(2))
			MakeFriends(pair[0], pair[1]);
		foreach (var person in people.Values)
			if (person.Friend == null && !person.IsPushy && !areNew && random.Next(4) == 0)
				person.StartInTutorial();
			else
				person.StayInHub(1, 60);

		SimulatedClient Register(string name)
		{
			SimulatedClient client = new(Server, name, random);
			if (!areNew)
				Assert.True(Server.Host.World.RunRequest("test", () => Server.Host.World.Players[client.Id].Matches.Played = 1));
			client.Send(new TutorialMsg { TutorialInfo = "0:27" });
			client.OpenHub();
			return client;
		}
	}

	/// <summary>Makes two players friends, who start with a match against each other.</summary>
	void MakeFriends(Person one, Person other)
	{
		(one.Friend, other.Friend) = (other, one);
		Observer.MakeFriends(one, other);
		Server.StartFriendlyMatch(one.Client.Send, other.Client.Send);
		Assert.True(Server.Host.World.RunRequest("test",
			() => Server.Host.World.Matches.Acquaintances.RecordMatch(one.Client.Id, other.Client.Id, byChoice: true)));
		// The server limits challenges, so the next pair must wait.
		Server.Wait(1);
		foreach (var person in people.Values)
			person.Client.Update();
	}

	public void Dispose() => Server.Dispose();

	public Person? FindPerson(string name) => people.GetValueOrDefault(name);

	public SimulatedClient PickRandomPlayer(Random random) => randomPlayers[random.Next(randomPlayers.Count)].Client;

	public void Run(double seconds)
	{
		for (var end = Now + seconds; Now < end;)
		{
			Now += StepTime;
			Server.Clock.Advance(StepTime);
			Server.Host.Step();
			foreach (var person in people.Values)
				person.Update();
			foreach (var other in randomPlayers)
				other.Update();
			Server.Host.Step();
		}
	}

	/// <summary>Restarts the server, optionally after some hours. All players reconnect.</summary>
	public void Restart(double hours = 0)
	{
		foreach (var person in people.Values)
			person.Disconnect("loses the connection to the server", 1, 20);
		foreach (var other in randomPlayers)
			other.Client.Disconnect();
		Observer.Reset();
		Server.Clock.Advance(3600 * hours);
		Server.Restart();
	}

	/// <summary>Simulates two new players who want to play each other on an empty server.</summary>
	/// <param name="delay">How much later the second player presses "Play", in seconds</param>
	/// <returns>
	/// How long the two took to meet after the second player pressed "Play", in minutes (at most 30); how long the first player waited, in
	/// seconds; and what both players did
	/// </returns>
	public static (double Minutes, double Wait, string Log) MeetForTheFirstTime(double delay, int seed)
	{
		using PlayerSimulation simulation = new(2, friendPairs: 0, randomPlayerCount: 0, seed, areNew: true);
		var (one, other) = (simulation.people.Values.First(), simulation.people.Values.Last());
		one.StartAfter(delay: 0);
		other.StartAfter(delay: delay);
		while (simulation.Now < delay + 1800 && !(one.Client.Match is { } match && match == other.Client.Match))
			simulation.Run(StepTime);
		var waits = simulation.Observer.Waits.Where(wait => wait.Search.Person == one).Select(static wait => wait.Seconds);
		return ((simulation.Now - delay) / 60, waits.DefaultIfEmpty(simulation.Now).First(),
			simulation.Observer.Describe(0, simulation.Now, one, other));
	}
}
