using System.Runtime.CompilerServices;
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>What a person sees of his game, and does there. His matches last as long as real ones.</summary>
/// <param name="dice">draws how his matches go</param>
sealed class Guest(ServerUnderTest server, string name, Random dice)
{
	/// <summary>Seconds from one sign of life to the next, and for which the players are introduced and a result is shown.</summary>
	const int Beat = 5, Introduction = 8, Result = 4;

	ServerClient client = server.Register(name);
	DateTimeOffset beats;
	readonly List<(DateTimeOffset Time, IMessage Message)> later = [];
	bool inCareer;

	public string Name => name;

	public uint Id => client.Id;

	/// <summary>Who calls him, as his game shows it.</summary>
	public string Inviter { get; private set; } = "";

	/// <summary>Who has called him, each time.</summary>
	public List<string> Inviters { get; } = [];

	public bool Searches { get; private set; }

	/// <summary>For whom his game says that he waits. Then there is a key for somebody else.</summary>
	public string Awaited { get; private set; } = "";

	/// <summary>His game says that this one is still playing.</summary>
	public bool StillPlays { get; private set; }

	/// <summary>Who does not come, as he has read last.</summary>
	public string Absent { get; private set; } = "";

	/// <summary>Whom he has met, robots too.</summary>
	public List<string> Opponents { get; } = [];

	public bool IsOnline { get; private set; } = true;

	public Server.Match? Match => server.Host.World.Matches.Of(client.Id);

	public bool IsFree => IsOnline && !inCareer && !Searches && Match == null;

	public void Send(IMessage message) => client.Send(message);

	void Send(double after, IMessage message) => later.Add((server.Clock.GetUtcNow().AddSeconds(after), message));

	public void OpenHub()
	{
		Send(new LeagueGroupMsg());
		inCareer = false;
	}

	public void PlayCareer()
	{
		Send(new PveStartGameMsg());
		inCareer = true;
	}

	/// <summary>The best stadium that is open to him and that he can pay.</summary>
	public int Stadium => server.Host.World is var world && world.Players[client.Id] is var me
		? Enumerable.Range(1, me.Stadium).LastOrDefault(id => world.Catalogues.Stadiums[id].EntryFees <= me.Coins, 1) : 1;

	public void Play(ChallengeMsg? wish = null)
	{
		OpenHub();
		Send(new HandleStadiumsMsg { StadiumId = (uint)Stadium });
		ChangeSearch(wish ?? new());
	}

	/// <summary>He searches already, and has changed his mind about whom he wants to meet.</summary>
	public void ChangeSearch(ChallengeMsg wish)
	{
		Send(wish);
		(Searches, Awaited, StillPlays) = (true, "", false);
	}

	/// <summary>He does not look for an opponent any more; or he does not want to play who calls him.</summary>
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

	/// <summary>Takes what has come, and does what is due in his match.</summary>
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
				// Who neither comes nor plays a match or the career is not awaited any more.
				(Awaited, StillPlays) = other.IsOnline || other.PingLevel == E_PING_LEVEL.Epl0 ? (other.Nickname, other.PingLevel == E_PING_LEVEL.Epl0) : ("", false);
				break;
			case StartGameMsg:
				later.Clear();
				(Searches, Inviter, Awaited, StillPlays) = (false, "", "", false);
				if (Match is { } begun)
					Opponents.Add(begun.Other(begun.Side(client.Id)).Card.Nickname);
				Send(Introduction, new PlayerIntroFinishedMsg());
				break;
			case StartShootingMsg or StartKeepingMsg when Match is { } match: TakeShot(Course.Of(match, dice), isShooter: message is StartShootingMsg); break;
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

	/// <summary>How a match goes, as both games see it. For some kicks it is even, and then one of the two wins.</summary>
	sealed class Course(Server.Match match, Random dice)
	{
		static readonly ConditionalWeakTable<Server.Match, Course> all = [];

		/// <summary>A person beats two of three robots.</summary>
		readonly Side winner = (match.Home.IsRobot ? dice.Next(3) == 0 : match.Away.IsRobot ? dice.Next(3) > 0 : dice.Next(2) == 0) ? match.Home : match.Away;

		readonly int even = match.Terms.Friendly ? 0 : 2 * dice.Next(1, 5);
		readonly Dictionary<int, double> thoughts = [];

		public static Course Of(Server.Match match, Random dice) => all.GetValue(match, match => new(match, dice));

		/// <summary>Seconds that the shooter thinks, and what becomes of the ball.</summary>
		public (double Thinks, bool IsGoal) Next()
		{
			var kick = match.Home.Shots + match.Away.Shots;
			if (!thoughts.TryGetValue(kick, out var thinks))
				thoughts[kick] = thinks = 4 + 8 * dice.NextDouble();
			return (thinks, kick <= even || match.Shooter == winner);
		}
	}
}
