using System.Reflection;
using System.Runtime.Loader;
using Base;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

/// <summary>Several players at one server, each in a copy of the game of his own.</summary>
sealed class People : IDisposable
{
	readonly double frameTime;
	readonly List<DelayedNetwork> connections = [];
	readonly ServerUnderTest server;
	readonly dynamic[] people;
	int frames;

	/// <summary>A person each; see <see cref="Person"/>.</summary>
	public dynamic this[int index] => people[index];

	public People(params string[] names) : this(30, rounds: 3, connect: null, names)
	{
	}

	/// <param name="pictures">a second, on each machine</param>
	/// <param name="line">makes a player's way to the server; null for none</param>
	public People(float frameRate, int rounds, Func<INetwork, TimeProvider, DelayedNetwork>? connect, params string[] names)
	{
		server = new(
			("../DataDesign/Stadiums.csv", "1,TXT_Stadium_1,0,4,2500,0,500,3,4,18,20,20,265,3,", $"1,TXT_Stadium_1,0,4,2500,100,300,3,4,18,20,20,265,{rounds},"),
			("settings.csv", "new player,shoot_skill,3", "new player,shoot_skill,1"));
		frameTime = 1 / frameRate;
		people = [.. names.Select(name => new Copy().Make(typeof(Person), name, CreateNetwork(), server.Clock, server.Host.LoginPort, server.Host.ContentPort))];
		foreach (var person in people)
			person.FrameRate = frameRate;

		INetwork CreateNetwork()
		{
			if (connect == null)
				return server.Network;

			connections.Add(connect(server.Network, server.Clock));
			return connections[^1];
		}
	}

	/// <summary>These have met so often today that nothing is at stake any more.</summary>
	public void RemoveRewards() => server.Host.World.Do("test", () =>
	{
		foreach (var session in server.Host.World.Online.Values)
			foreach (var other in session.Player.Matches.Pairs.Keys.ToArray())
				session.Player.Matches.Pairs[other] = server.Host.World.Settings.Int("match", "same_pair");
	});

	/// <summary>He can pay for one more match, and then plays for the honour.</summary>
	public void LimitToOneMatch(string name) => server.Host.World.Do("test", () =>
	{
		var session = server.Host.World.Online.Values.Single(session => session.Player.Nickname == name);
		session.Player.Energy = 1;
		server.Host.World.Profiles.Push(session, PLAYER_DATA.PpEnergy);
	});

	/// <summary>From now on all of them have one skill to shoot with and two to keep with, and the career is open to them.</summary>
	public void Equip(SkillName shooting, params SkillName[] keeping) => server.Host.World.Do("test", () =>
	{
		foreach (var session in server.Host.World.Online.Values)
		{
			var player = session.Player;
			player.Slots[0].ShootSkillId = (uint)shooting;
			for (var slot = 0; slot < keeping.Length; slot++)
				(player.Slots[slot].GrooveState, player.Slots[slot].KeepSkillId) = (GrooveState.Opened, (uint)keeping[slot]);
			foreach (var skill in keeping.Prepend(shooting))
				player.Skills[(uint)skill] = new() { SkillId = (uint)skill, SkillLevel = 3, OwnedCount = 100 };
			player.MaxFans = 2000;
			session.Send(new MySkillRecordMsg { Skills = { player.Skills.Values }, Grooves = { player.Slots } });
		}
	});

	/// <summary>The server cannot go on with their match.</summary>
	public void CrashMatch()
	{
		var world = server.Host.World;
		var match = world.Matches.Of(world.Online.Keys.First())!;
		Assert.Throws<InvalidOperationException>(() => match.Do(static () => throw new InvalidOperationException("test")));
	}

	/// <summary>Frames between two turns of the server: how slow the line is.</summary>
	public int FramesPerServerUpdate { get; set; } = 1;

	public void Frame()
	{
		server.Clock.Advance(frameTime);
		connections.ForEach(l => l.Step(frameTime));
		if (++frames % FramesPerServerUpdate == 0)
			server.Step();
		foreach (var person in people)
			person.Frame();
	}

	public void Until(Func<bool> holds, string what, double seconds = 60)
	{
		for (var left = seconds / frameTime; !holds(); left--)
		{
			if (left < 0)
				Assert.Fail($"{what}: not within {seconds} s.\n{string.Join("\n\n", people.Select(p => (string)p.Describe()))}");
			Frame();
		}
	}

	/// <summary>The first two look for an opponent in the same moment.</summary>
	public void StartMatch()
	{
		Until(() => people[0].IsHome() & people[1].IsHome(), "both hubs");
		people[0].LookForOpponent();
		people[1].LookForOpponent();
	}

	/// <summary>The first two are company, and stand in their hubs.</summary>
	public void MakeFriends()
	{
		Until(() => people[0].IsHome() & people[1].IsHome(), "both hubs");
		var world = server.Host.World;
		Assert.True(world.Do("test", () =>
		{
			uint[] ids = [.. world.Online.Keys];
			world.Matches.Company.Meet(ids[0], ids[1], asFriends: true);
		}));
	}

	/// <summary>The first one looks for the other one in the second stadium, which has more rounds, and is led to the first.</summary>
	public void StartMatchInFirstStadium()
	{
		MakeFriends();
		server.Host.World.Do("test", () =>
		{
			foreach (var session in server.Host.World.Online.Values)
				(session.Player.Stadium, session.Player.Coins) = (2, 5000);
		});
		people[0].LookForOpponentIn(2);
		people[1].LookForOpponent();
	}

	/// <summary>The same with these skills.</summary>
	public void StartMatchWith(SkillName shooting, params SkillName[] keeping)
	{
		Until(() => people[0].IsHome() & people[1].IsHome(), "both hubs");
		Equip(shooting, keeping);
		WaitOneSecond();
		StartMatch();
	}

	/// <summary>The first one challenges the other in the chat, to a single round.</summary>
	/// <param name="meanwhile">what the first one does until he is called</param>
	/// <param name="hesitates">seconds until he begins the match</param>
	public void StartFriendlyMatch(Action? meanwhile = null, int hesitates = 1)
	{
		Until(() => people[0].IsHome() & people[1].IsHome(), "both hubs");
		people[0].Tap("ChatButton");
		WaitOneSecond();
		people[0].Tap("Vs");
		people[0].Tap("OneRoundToggle");
		people[0].AllowSkills();
		people[0].Tap("SureButton");
		meanwhile?.Invoke();
		Until(() => people[1].CanTap("CallButton"), "the challenge in his hub");
		people[1].Tap("CallButton");
		Until(() => people[0].CanTap("StartMatch"), "his answer", 5);
		for (var second = 0; second < hesitates; second++)
			WaitOneSecond();
		people[0].Tap("StartMatch");
		Until(() => people[0].IsInRound && people[1].IsInRound, "the match");
	}

	/// <summary>What slides in is missed by a press.</summary>
	public void WaitOneSecond()
	{
		for (var frame = 0; frame < 30; frame++)
			Frame();
	}

	/// <summary>Both shoot and keep until something holds.</summary>
	public void PlayUntil(Func<bool> holds, string what) => Until(() =>
	{
		people[0].Play(1f, 230f);
		people[1].Play(-1f, 300f);
		return holds();
	}, what, 900);

	public void PlayMatch()
	{
		StartMatch();
		PlayUntil(() => people[0].HasWon != null && people[1].HasWon != null, "the result");
	}

	public void Dispose()
	{
		foreach (var person in people)
			person.Dispose();
		server.Dispose();
	}

	/// <summary>What holds a world of its own is loaded anew; the rest, such as pipes and messages, is common.</summary>
	sealed class Copy : AssemblyLoadContext
	{
		static readonly string[] own = ["Engine", "Game", "Paint", "Tests"];

		protected override Assembly? Load(AssemblyName name) =>
			own.Contains(name.Name) ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, name.Name + ".dll")) : null;

		public object Make(Type type, params object[] arguments) =>
			Activator.CreateInstance(Load(type.Assembly.GetName())!.GetType(type.FullName!)!, arguments)!;
	}
}
