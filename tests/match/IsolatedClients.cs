using System.Reflection;
using System.Runtime.Loader;
using Base;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

/// <summary>Runs several players on one server. Each player has a separate copy of the game.</summary>
sealed class IsolatedClients : IDisposable
{
	readonly double frameTime;
	readonly List<DelayedNetwork> connections = [];
	readonly ServerUnderTest server;
	readonly dynamic[] clients;
	int frames;

	/// <summary>
	/// Returns a player's client. The type is dynamic, because each client's <see cref="IsolatedClient"/> class is loaded separately.
	/// </summary>
	public dynamic this[int index] => clients[index];

	public IsolatedClients(params string[] names) : this(30, rounds: 3, connect: null, names)
	{
	}

	/// <param name="frameRate">The frame rate of each client, in frames per second</param>
	/// <param name="connect">Creates a player's simulated connection to the server, or null for a perfect one</param>
	public IsolatedClients(float frameRate, int rounds, Func<INetwork, TimeProvider, DelayedNetwork>? connect, params string[] names)
	{
		server = new(
			("../DataDesign/Stadiums.csv", "1,TXT_Stadium_1,0,4,2500,0,500,3,4,18,20,20,265,3,",
				$"1,TXT_Stadium_1,0,4,2500,100,300,3,4,18,20,20,265,{rounds},"),
			("settings.csv", "new player,shoot_skill,3", "new player,shoot_skill,1"));
		frameTime = 1 / frameRate;
		clients = [.. names.Select(name => new GameCopy().Create(typeof(IsolatedClient), name, CreateNetwork(), server.Clock,
			server.Host.LoginPort, server.Host.ContentPort))];
		foreach (var client in clients)
			client.FrameRate = frameRate;

		INetwork CreateNetwork()
		{
			if (connect == null)
				return server.Network;

			connections.Add(connect(server.Network, server.Clock));
			return connections[^1];
		}
	}

	/// <summary>Makes the server believe that these players have met too often today, so that their next match has no reward.</summary>
	public void RemoveRewards() => server.Host.World.RunRequest("test", () =>
	{
		foreach (var session in server.Host.World.Online.Values)
			foreach (var other in session.Player.Matches.MatchesByOpponent.Keys.ToArray())
				session.Player.Matches.MatchesByOpponent[other] = server.Host.World.Settings.Int("match", "same_pair");
	});

	/// <summary>Reduces a player's energy to one match. The match after that has no reward.</summary>
	public void LimitToOneMatch(string name) => server.Host.World.RunRequest("test", () =>
	{
		var session = server.Host.World.Online.Values.Single(session => session.Player.Nickname == name);
		session.Player.Energy = 1;
		server.Host.World.Profiles.Push(session, PLAYER_DATA.PpEnergy);
	});

	/// <summary>Gives all players one skill for shooting and up to two for keeping, and unlocks the career.</summary>
	public void Equip(SkillName shooting, params SkillName[] keeping) => server.Host.World.RunRequest("test", () =>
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

	/// <summary>Returns all skills that players can equip for a role.</summary>
	public SkillName[] SkillsFor(SkillType role) =>
	[
		.. from skill in server.Host.World.Catalogues.Skills.Skills.Values
			where skill.SkillData.TurnType == role || skill.SkillData.TurnType == SkillType.CommonSkill
			orderby skill.SkillId
			select (SkillName)skill.SkillId,
	];

	/// <summary>Causes an exception in the server's match, which cancels it.</summary>
	public void CrashMatch()
	{
		var world = server.Host.World;
		var match = world.Matches.Of(world.Online.Keys.First())!;
		Assert.Throws<InvalidOperationException>(() => match.Run(static () => throw new InvalidOperationException("test")));
	}

	/// <summary>How many frames pass between two updates of the server. Higher values simulate a slower connection.</summary>
	public int FramesPerServerUpdate { get; set; } = 1;

	public void Frame()
	{
		server.Clock.Advance(frameTime);
		connections.ForEach(l => l.Step(frameTime));
		if (++frames % FramesPerServerUpdate == 0)
			server.Step();
		foreach (var client in clients)
			client.Frame();
	}

	public void Until(Func<bool> condition, string expected, double seconds = 60)
	{
		for (var framesLeft = seconds / frameTime; !condition(); framesLeft--)
		{
			if (framesLeft < 0)
				Assert.Fail($"{expected}: not within {seconds} s.\n{string.Join("\n\n", clients.Select(p => (string)p.Describe()))}");
			Frame();
		}
	}

	/// <summary>Lets the first two players search for an opponent at the same time.</summary>
	public void StartMatch()
	{
		Until(() => clients[0].TryReachHub() & clients[1].TryReachHub(), "both players in the hub");
		clients[0].LookForOpponent();
		clients[1].LookForOpponent();
	}

	/// <summary>Makes the first two players friends while they are in their hubs.</summary>
	public void MakeFriends()
	{
		Until(() => clients[0].TryReachHub() & clients[1].TryReachHub(), "both players in the hub");
		var world = server.Host.World;
		Assert.True(world.RunRequest("test", () =>
		{
			uint[] ids = [.. world.Online.Keys];
			world.Matches.Acquaintances.RecordMatch(ids[0], ids[1], byChoice: true);
			world.Matches.Acquaintances.RecordMatch(ids[0], ids[1], byChoice: true);
		}));
	}

	/// <summary>
	/// Lets the first player search for the second one in a stadium with more rounds. Their match must take place in the first stadium,
	/// because the second player searches there.
	/// </summary>
	public void StartMatchInFirstStadium()
	{
		MakeFriends();
		server.Host.World.RunRequest("test", () =>
		{
			foreach (var session in server.Host.World.Online.Values)
				(session.Player.Stadium, session.Player.Coins) = (2, 5000);
		});
		clients[0].LookForOpponentIn(2);
		clients[1].LookForOpponent();
	}

	/// <summary>Starts a match between the first two players, who have the given skills.</summary>
	public void StartMatchWith(SkillName shooting, params SkillName[] keeping)
	{
		Until(() => clients[0].TryReachHub() & clients[1].TryReachHub(), "both players in the hub");
		Equip(shooting, keeping);
		WaitOneSecond();
		StartMatch();
	}

	/// <summary>
	/// Starts a friendly match with one round. The first player posts the challenge in the chat, and the second one accepts it.
	/// </summary>
	/// <param name="whileWaiting">What the first player does until the challenge is accepted</param>
	/// <param name="startDelay">How long the first player waits before starting the match, in seconds</param>
	public void StartFriendlyMatch(Action? whileWaiting = null, int startDelay = 1)
	{
		Until(() => clients[0].TryReachHub() & clients[1].TryReachHub(), "both players in the hub");
		PostChallenge(clients[0]);
		whileWaiting?.Invoke();
		Until(() => clients[1].CanTap("CallButton"), "the challenge in Bob's hub");
		clients[1].Tap("CallButton");
		Until(() => clients[0].CanTap("StartMatch"), "the accepted challenge", 5);
		for (var second = 0; second < startDelay; second++)
			WaitOneSecond();
		clients[0].Tap("StartMatch");
		Until(() => clients[0].IsInRound && clients[1].IsInRound, "the match");
	}

	/// <summary>Lets a player post a challenge to a match with one round and skills. The chat stays open.</summary>
	public void PostChallenge(dynamic client)
	{
		client.Tap("ChatButton");
		WaitOneSecond();
		client.Tap("Vs");
		client.Tap("OneRoundToggle");
		client.AllowSkills();
		client.Tap("SureButton");
	}

	/// <summary>Waits for one second, for example until a window has stopped moving and can be clicked.</summary>
	public void WaitOneSecond()
	{
		for (var frame = 0; frame < 30; frame++)
			Frame();
	}

	/// <summary>Lets both players shoot and dive until a condition is true.</summary>
	public void PlayUntil(Func<bool> condition, string expected) => Until(() =>
	{
		clients[0].Play(1f, 230f);
		clients[1].Play(-1f, 300f);
		return condition();
	}, expected, 900);

	public void PlayMatch()
	{
		StartMatch();
		PlayUntil(() => clients[0].HasWon != null && clients[1].HasWon != null, "the result");
	}

	public void Dispose()
	{
		foreach (var client in clients)
			client.Dispose();
		server.Dispose();
	}

	/// <summary>
	/// Loads a separate copy of each assembly that has global state. All copies share the other assemblies, such as those for connections and
	/// messages.
	/// </summary>
	sealed class GameCopy : AssemblyLoadContext
	{
		static readonly string[] separateAssemblies = ["Engine", "Game", "Paint", "Tests"];

		protected override Assembly? Load(AssemblyName name) =>
			separateAssemblies.Contains(name.Name) ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, name.Name + ".dll"))
				: null;

		public object Create(Type type, params object[] arguments) =>
			Activator.CreateInstance(Load(type.Assembly.GetName())!.GetType(type.FullName!)!, arguments)!;
	}
}
