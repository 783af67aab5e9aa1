using Zt4Proto;

namespace Tests;

/// <summary>Simulates players on one server, in simulated time. Use SEED=7 for other random behaviour.</summary>
sealed class PlayerSimulation : IDisposable
{
	/// <summary>The length of a simulation step, in seconds.</summary>
	public const double Tick = 0.5;

	readonly Dictionary<string, Person> people = [];
	readonly List<RandomPlayer> restless = [];

	public ServerUnderTest Server { get; } = new(("settings.csv", "LoginMsg,accounts_an_hour,10", "LoginMsg,accounts_an_hour,100000"));

	public Observer Observer { get; }

	/// <summary>The time since the start of the simulation, in seconds.</summary>
	public double Now { get; private set; }

	public IReadOnlyCollection<Person> People => people.Values;

	public IEnumerable<SimulatedClient> Guests =>
		people.Values.Select(static person => person.Guest).Concat(restless.Select(static other => other.Guest));

	/// <summary>The number of players who are online.</summary>
	public int Count => Guests.Count(static guest => guest.IsOnline);

	/// <param name="pairs">Number of pairs of friends among the players</param>
	/// <param name="others">Number of additional players who do random things</param>
	/// <param name="areNew">Whether the players have never played a match</param>
	public PlayerSimulation(int count, int pairs, int others, int seed, bool areNew = false)
	{
		Random random = new(seed);
		Observer = new(this);
		for (var i = 1; i <= count; i++)
		{
			var guest = Register(i <= 2 * pairs ? $"Friend{i}" : $"Guest{i}");
			people[guest.Name] = new(this, guest, random) { IsPushy = i == count && i > 2 * pairs && !areNew };
		}
		for (var i = 1; i <= others; i++)
			restless.Add(new(this, Register($"Restless{i}"), random));
		foreach (var pair in people.Values.Take(2 * pairs).Chunk(2))
			Introduce(pair[0], pair[1]);
		foreach (var person in people.Values)
			if (person.Friend == null && !person.IsPushy && !areNew && random.Next(4) == 0)
				person.StartInLesson();
			else
				person.StayInHub(1, 60);

		SimulatedClient Register(string name)
		{
			SimulatedClient guest = new(Server, name, random);
			if (!areNew)
				Assert.True(Server.Host.World.RunRequest("test", () => Server.Host.World.Players[guest.Id].Matches.Played = 1));
			guest.Send(new TutorialMsg { TutorialInfo = "0:27" });
			guest.OpenHub();
			return guest;
		}
	}

	/// <summary>Makes two players friends, who start with a match against each other.</summary>
	void Introduce(Person one, Person other)
	{
		(one.Friend, other.Friend) = (other, one);
		Observer.MakeFriends(one, other);
		Server.StartFriendlyMatch(one.Guest.Send, other.Guest.Send);
		Assert.True(Server.Host.World.RunRequest("test",
			() => Server.Host.World.Matches.Acquaintances.RecordMatch(one.Guest.Id, other.Guest.Id, byChoice: true)));
		// The server limits challenges, so the next pair must wait.
		Server.Wait(1);
		foreach (var person in people.Values)
			person.Guest.Update();
	}

	public void Dispose() => Server.Dispose();

	public Person? FindPerson(string name) => people.GetValueOrDefault(name);

	public SimulatedClient AnyRestless(Random random) => restless[random.Next(restless.Count)].Guest;

	public void Run(double seconds)
	{
		for (var end = Now + seconds; Now < end;)
		{
			Now += Tick;
			Server.Clock.Advance(Tick);
			Server.Host.Step();
			foreach (var person in people.Values)
				person.Update();
			foreach (var other in restless)
				other.Update();
			Server.Host.Step();
		}
	}

	/// <summary>Restarts the server, optionally after some hours. All players reconnect.</summary>
	public void Restart(double hours = 0)
	{
		foreach (var person in people.Values)
			person.Disconnect("hears nothing of the server", 1, 20);
		foreach (var other in restless)
			other.Guest.Disconnect();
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
	public static (double Minutes, double Wait, string Story) MeetForTheFirstTime(double delay, int seed)
	{
		using PlayerSimulation town = new(2, pairs: 0, others: 0, seed, areNew: true);
		var (one, other) = (town.people.Values.First(), town.people.Values.Last());
		one.StartAfter(after: 0);
		other.StartAfter(after: delay);
		while (town.Now < delay + 1800 && !(one.Guest.Match is { } match && match == other.Guest.Match))
			town.Run(Tick);
		var waits = town.Observer.Waits.Where(wait => wait.Press.Person == one).Select(static wait => wait.Seconds);
		return ((town.Now - delay) / 60, waits.DefaultIfEmpty(town.Now).First(), town.Observer.Describe(0, town.Now, one, other));
	}
}
