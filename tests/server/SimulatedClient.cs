using System.Runtime.CompilerServices;
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>The client of a simulated player: what it shows, and what the player can do. Matches take as long as real ones.</summary>
/// <param name="random">Determines how matches go</param>
sealed class SimulatedClient(ServerUnderTest server, string name, Random random)
{
	/// <summary>The time between heartbeats, and the length of the introduction and of a round's result, in seconds.</summary>
	const int Beat = 5, Introduction = 8, Result = 4;

	ServerClient client = server.Register(name);
	DateTimeOffset beats;
	readonly List<(DateTimeOffset Time, IMessage Message)> later = [];
	bool inCareer;

	public string Name => name;

	public uint Id => client.Id;

	/// <summary>The player whose invitation is on the screen.</summary>
	public string Inviter { get; private set; } = "";

	/// <summary>The senders of all invitations so far.</summary>
	public List<string> Inviters { get; } = [];

	public bool Searches { get; private set; }

	/// <summary>The opponent whom the screen names during a search. Then there is a button to find someone else.</summary>
	public string Awaited { get; private set; } = "";

	/// <summary>Whether the screen says that the awaited opponent is still playing a match or the career.</summary>
	public bool StillPlays { get; private set; }

	/// <summary>The last opponent who didn't come, according to the screen.</summary>
	public string Absent { get; private set; } = "";

	/// <summary>The names of all opponents so far, robots included.</summary>
	public List<string> Opponents { get; } = [];

	public bool IsOnline { get; private set; } = true;

	public Server.Match? Match => server.Host.World.Matches.Of(client.Id);

	public bool IsFree => IsOnline && !inCareer && !Searches && Match == null;

	public void Send(IMessage message) => client.Send(message);

	void Send(double after, IMessage message) => later.Add((server.Clock.GetUtcNow().AddSeconds(after), message));

	public void OpenHub()
	{
		// Requests rewards that the server couldn't deliver, which older clients don't do.
		Send(new GainRewardMsg());
		Send(new LeagueGroupMsg());
		inCareer = false;
	}

	public void PlayCareer()
	{
		Send(new PveStartGameMsg());
		inCareer = true;
	}

	/// <summary>The best stadium that the player has unlocked and can pay for.</summary>
	public int Stadium => server.Host.World is var world && world.Players[client.Id] is var me
		? Enumerable.Range(1, me.Stadium).LastOrDefault(id => world.Catalogues.Stadiums[id].EntryFees <= me.Coins, 1) : 1;

	public void Play(ChallengeMsg? searchRequest = null)
	{
		OpenHub();
		Send(new HandleStadiumsMsg { StadiumId = (uint)Stadium });
		ChangeSearch(searchRequest ?? new());
	}

	/// <summary>Replaces the running search by another one.</summary>
	public void ChangeSearch(ChallengeMsg searchRequest)
	{
		Send(searchRequest);
		(Searches, Awaited, StillPlays) = (true, "", false);
	}

	/// <summary>Cancels the search or, if there is none, declines the invitation on the screen.</summary>
	public void Cancel()
	{
		Send(new CancelChallengeMsg { Default = Searches ? "" : Inviter });
		(Awaited, StillPlays) = ("", false);
		if (!Searches)
			Inviter = "";
	}

	public void LeaveMatch()
	{
		later.Clear();
		OpenHub();
		Send(new HandleStadiumsMsg { StadiumId = 1 });
	}

	public void Disconnect()
	{
		client.Pipe.Dispose();
		later.Clear();
		(IsOnline, Searches, Inviter, Awaited, StillPlays) = (false, false, "", "", false);
	}

	public void Reconnect()
	{
		if (IsOnline)
			return;

		client = server.LoginAgain(client);
		IsOnline = true;
		OpenHub();
	}

	/// <summary>Handles new messages, and takes the next steps of the match.</summary>
	public void Update()
	{
		if (!IsOnline)
			return;

		var now = server.Clock.GetUtcNow();
		if (now >= beats)
		{
			Send(new HeartBeat());
			beats = now.AddSeconds(Beat);
		}
		foreach (var message in client.TakeArrived())
			Receive(message);
		for (var i = 0; i < later.Count;)
			if (later[i].Time <= now)
			{
				Send(later[i].Message);
				later.RemoveAt(i);
			}
			else
				i++;
	}

	void Receive(IMessage message)
	{
		switch (message)
		{
			case ChallengeMsg call:
				Inviter = call.Room;
				Inviters.Add(call.Room);
				break;
			case CancelChallengeMsg: Inviter = ""; break;
			case ChallengeCanceledMsg gone:
				(Searches, Awaited, StillPlays) = (false, "", false);
				Absent = gone.IsOppOffline ? gone.Reason : "";
				break;
			case PushPlayerDataMsg { Data: { IsRobot: false, Nickname.Length: > 0 } other } when Searches && other.Nickname != name:
				// Ping level 0 means that the awaited opponent is still playing. For other levels, IsOnline says whether the search still
				// waits for them.
				(Awaited, StillPlays) = other.IsOnline || other.PingLevel == E_PING_LEVEL.Epl0
					? (other.Nickname, other.PingLevel == E_PING_LEVEL.Epl0)
					: ("", false);
				break;
			case StartGameMsg:
				later.Clear();
				(Searches, Inviter, Awaited, StillPlays) = (false, "", "", false);
				if (Match is { } begun)
					Opponents.Add(begun.Other(begun.Side(client.Id)).Profile.Nickname);
				Send(Introduction, new PlayerIntroFinishedMsg());
				break;
			case StartShootingMsg or StartKeepingMsg when Match is { } match:
				TakeShot(Course.Of(match, random), isShooter: message is StartShootingMsg);
				break;
			case RoundFinishedMsg:
				Send(Result, new ReadyForNextTurnMsg());
				Send(Result, new SkipRoundResultAnimation());
				break;
		}
	}

	void TakeShot(Course course, bool isShooter)
	{
		const double Flight = 3;
		var (thinks, isGoal) = course.Next();
		if (isShooter)
			Send(thinks, DuelTests.Shot);
		Send(thinks + Flight, isShooter ? new ShootingResultMsg { IsGoal = isGoal } : new KeepingResultMsg { IsGoal = isGoal });
	}

	/// <summary>The course of a match, which both clients share. It is even for some shots, and then one side wins.</summary>
	sealed class Course(Server.Match match, Random random)
	{
		static readonly ConditionalWeakTable<Server.Match, Course> all = [];

		/// <summary>The side that wins. Players beat two of three robots.</summary>
		readonly Side winner =
			(match.Home.IsRobot ? random.Next(3) == 0 : match.Away.IsRobot ? random.Next(3) > 0 : random.Next(2) == 0)
				? match.Home : match.Away;

		readonly int even = match.Terms.Friendly ? 0 : 2 * random.Next(1, 5);
		readonly Dictionary<int, double> thoughts = [];

		public static Course Of(Server.Match match, Random random) => all.GetValue(match, match => new(match, random));

		/// <summary>Returns how long the shooter takes, in seconds, and the result of the shot.</summary>
		public (double Thinks, bool IsGoal) Next()
		{
			var kick = match.Home.Shots + match.Away.Shots;
			if (!thoughts.TryGetValue(kick, out var thinks))
				thoughts[kick] = thinks = 4 + 8 * random.NextDouble();
			return (thinks, kick <= even || match.Shooter == winner);
		}
	}
}
