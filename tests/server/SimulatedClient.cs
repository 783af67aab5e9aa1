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
	const int HeartbeatInterval = 5, IntroductionTime = 8, ResultTime = 4;

	ServerClient client = server.Register(name);
	DateTimeOffset nextHeartbeat;
	readonly List<(DateTimeOffset Time, IMessage Message)> delayedMessages = [];
	bool isInCareer;

	public string Name => name;

	public uint Id => client.Id;

	/// <summary>The player whose invitation is on the screen.</summary>
	public string Inviter { get; private set; } = "";

	/// <summary>The senders of all invitations so far.</summary>
	public List<string> Inviters { get; } = [];

	public bool IsSearching { get; private set; }

	/// <summary>The opponent whom the screen names during a search. Then there is a button to find someone else.</summary>
	public string AwaitedOpponent { get; private set; } = "";

	/// <summary>Whether the screen says that the awaited opponent is still playing a match or the career.</summary>
	public bool IsOpponentPlaying { get; private set; }

	/// <summary>The last opponent who didn't come, according to the screen.</summary>
	public string AbsentOpponent { get; private set; } = "";

	/// <summary>The names of all opponents so far, robots included.</summary>
	public List<string> Opponents { get; } = [];

	public bool IsOnline { get; private set; } = true;

	public Server.Match? Match => server.Host.World.Matches.Of(client.Id);

	public bool IsFree => IsOnline && !isInCareer && !IsSearching && Match == null;

	public void Send(IMessage message) => client.Send(message);

	void Send(double delay, IMessage message) => delayedMessages.Add((server.Clock.GetUtcNow().AddSeconds(delay), message));

	public void OpenHub()
	{
		// Requests rewards that the server couldn't deliver, which older clients don't do.
		Send(new GainRewardMsg());
		Send(new LeagueGroupMsg());
		isInCareer = false;
	}

	public void PlayCareer()
	{
		Send(new PveStartGameMsg());
		isInCareer = true;
	}

	/// <summary>The best stadium that the player has unlocked and can pay for.</summary>
	public int BestStadium => server.Host.World is var world && world.Players[client.Id] is var player
		? Enumerable.Range(1, player.Stadium).LastOrDefault(id => world.Catalogues.Stadiums[id].EntryFees <= player.Coins, 1) : 1;

	public void ClickPlay(ChallengeMsg? searchRequest = null)
	{
		OpenHub();
		Send(new HandleStadiumsMsg { StadiumId = (uint)BestStadium });
		ChangeSearch(searchRequest ?? new());
	}

	/// <summary>Replaces the running search by another one.</summary>
	public void ChangeSearch(ChallengeMsg searchRequest)
	{
		Send(searchRequest);
		(IsSearching, AwaitedOpponent, IsOpponentPlaying) = (true, "", false);
	}

	/// <summary>Cancels the search or, if there is none, declines the invitation on the screen.</summary>
	public void Cancel()
	{
		Send(new CancelChallengeMsg { Default = IsSearching ? "" : Inviter });
		(AwaitedOpponent, IsOpponentPlaying) = ("", false);
		if (!IsSearching)
			Inviter = "";
	}

	public void LeaveMatch()
	{
		delayedMessages.Clear();
		OpenHub();
		Send(new HandleStadiumsMsg { StadiumId = 1 });
	}

	public void Disconnect()
	{
		client.Pipe.Dispose();
		delayedMessages.Clear();
		(IsOnline, IsSearching, Inviter, AwaitedOpponent, IsOpponentPlaying) = (false, false, "", "", false);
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
		if (now >= nextHeartbeat)
		{
			Send(new HeartBeat());
			nextHeartbeat = now.AddSeconds(HeartbeatInterval);
		}
		foreach (var message in client.TakeArrived())
			Receive(message);
		for (var i = 0; i < delayedMessages.Count;)
			if (delayedMessages[i].Time <= now)
			{
				Send(delayedMessages[i].Message);
				delayedMessages.RemoveAt(i);
			}
			else
				i++;
	}

	void Receive(IMessage message)
	{
		switch (message)
		{
			case ChallengeMsg invitation:
				Inviter = invitation.Room;
				Inviters.Add(invitation.Room);
				break;
			case CancelChallengeMsg: Inviter = ""; break;
			case ChallengeCanceledMsg cancellation:
				(IsSearching, AwaitedOpponent, IsOpponentPlaying) = (false, "", false);
				AbsentOpponent = cancellation.IsOppOffline ? cancellation.Reason : "";
				break;
			case PushPlayerDataMsg { Data: { IsRobot: false, Nickname.Length: > 0 } other } when IsSearching && other.Nickname != name:
				// Ping level 0 means that the awaited opponent is still playing. For other levels, IsOnline says whether the search still
				// waits for them.
				(AwaitedOpponent, IsOpponentPlaying) = other.IsOnline || other.PingLevel == E_PING_LEVEL.Epl0
					? (other.Nickname, other.PingLevel == E_PING_LEVEL.Epl0)
					: ("", false);
				break;
			case StartGameMsg:
				delayedMessages.Clear();
				(IsSearching, Inviter, AwaitedOpponent, IsOpponentPlaying) = (false, "", "", false);
				if (Match is { } startedMatch)
					Opponents.Add(startedMatch.Other(startedMatch.Side(client.Id)).Profile.Nickname);
				Send(IntroductionTime, new PlayerIntroFinishedMsg());
				break;
			case StartShootingMsg or StartKeepingMsg when Match is { } match:
				PlayShot(MatchCourse.Of(match, random), isShooter: message is StartShootingMsg);
				break;
			case RoundFinishedMsg:
				Send(ResultTime, new ReadyForNextTurnMsg());
				Send(ResultTime, new SkipRoundResultAnimation());
				break;
		}
	}

	void PlayShot(MatchCourse course, bool isShooter)
	{
		const double FlightTime = 3;
		var (thinkingTime, isGoal) = course.Next();
		if (isShooter)
			Send(thinkingTime, TwoPlayerMatchTests.Shot);
		Send(thinkingTime + FlightTime, isShooter ? new ShootingResultMsg { IsGoal = isGoal } : new KeepingResultMsg { IsGoal = isGoal });
	}

	/// <summary>The course of a match, which both clients share. It is even for some shots, and then one side wins.</summary>
	sealed class MatchCourse(Server.Match match, Random random)
	{
		static readonly ConditionalWeakTable<Server.Match, MatchCourse> courses = [];

		/// <summary>The side that wins. Players beat two of three robots.</summary>
		readonly Side winner =
			(match.Home.IsRobot ? random.Next(3) == 0 : match.Away.IsRobot ? random.Next(3) > 0 : random.Next(2) == 0)
				? match.Home : match.Away;

		readonly int evenShots = match.Terms.IsFriendly ? 0 : 2 * random.Next(1, 5);
		readonly Dictionary<int, double> thinkingTimes = [];

		public static MatchCourse Of(Server.Match match, Random random) => courses.GetValue(match, match => new(match, random));

		/// <summary>Returns how long the shooter takes, in seconds, and the result of the shot.</summary>
		public (double ThinkingTime, bool IsGoal) Next()
		{
			var shotNumber = match.Home.Shots + match.Away.Shots;
			if (!thinkingTimes.TryGetValue(shotNumber, out var thinkingTime))
				thinkingTimes[shotNumber] = thinkingTime = 4 + 8 * random.NextDouble();
			return (thinkingTime, shotNumber <= evenShots || match.Shooter == winner);
		}
	}
}
