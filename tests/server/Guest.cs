using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>What a person sees of his game, and does there.</summary>
sealed class Guest(ServerUnderTest server, string name)
{
	ServerClient client = server.Register(name);
	int second;
	bool? shoots;
	bool inCareer;

	public string Name => name;

	/// <summary>Who calls him, as his game shows it.</summary>
	public string Caller { get; private set; } = "";

	/// <summary>How often he was called.</summary>
	public int Calls { get; private set; }

	public bool Searches { get; private set; }

	/// <summary>How often he has read that the other one does not come.</summary>
	public int Disappointments { get; private set; }

	/// <summary>Whom he has met, robots too.</summary>
	public List<string> Opponents { get; } = [];

	public bool IsThere { get; private set; } = true;

	public Server.Match? Match => server.Host.World.Matches.Of(client.Id);

	public string Describe() => $"{name}: {(IsThere ? Searches ? "searches" : "is there" : "is not there")}, called by \"{Caller}\", {(Match is { } match ? $"{match.Home.Card.Nickname} {match.Home.Goals}:{match.Away.Goals} {match.Away.Card.Nickname}, open {match.IsRoundOpen}" : "no match")}";

	public bool IsFree => IsThere && !inCareer && !Searches && Match == null;

	public void Send(IMessage message) => client.Send(message);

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

	public void Play(ChallengeMsg? wish = null)
	{
		OpenHub();
		Send(new HandleStadiumsMsg { StadiumId = 1 });
		Send(wish ?? new());
		Searches = true;
	}

	public void HangUp()
	{
		client.Pipe.Dispose();
		(IsThere, Searches, Caller, shoots) = (false, false, "", null);
	}

	public void ComeBack()
	{
		if (IsThere)
			return;

		client = server.LoginAgain(client);
		IsThere = true;
		OpenHub();
	}

	public void Live()
	{
		if (!IsThere)
			return;

		Send(new HeartBeat());
		for (var heard = client.Unread.Count; heard > 0; heard--)
			Hear(client.Take<IMessage>());
		if (shoots == null || ++second < 2)
			return;

		if (second == 2 && shoots == true)
			Send(DuelTests.Shot);
		if (second < 6)
			return;

		// All of one's balls go in, so a match is soon over.
		var isGoal = Match is { } match && match.Shooter.Id >= Accounts.FirstId && (match.Keeper.IsRobot || match.Shooter.Id < match.Keeper.Id);
		Send(shoots == true ? new ShootingResultMsg { IsGoal = isGoal } : new KeepingResultMsg { IsGoal = isGoal });
		shoots = null;
	}

	void Hear(IMessage message)
	{
		switch (message)
		{
			case ChallengeMsg call:
				Caller = call.Room;
				Calls++;
				break;
			case CancelChallengeMsg: Caller = ""; break;
			case ChallengeCanceledMsg gone:
				Searches = false;
				Disappointments += gone.IsOppOffline ? 1 : 0;
				break;
			case StartGameMsg:
				(Searches, Caller) = (false, "");
				if (Match is { } begun)
					Opponents.Add(begun.Other(begun.Side(client.Id)).Card.Nickname);
				Send(new PlayerIntroFinishedMsg());
				break;
			case StartShootingMsg or StartKeepingMsg: (shoots, second) = (message is StartShootingMsg, 0); break;
			case RoundFinishedMsg:
				Send(new ReadyForNextTurnMsg());
				Send(new SkipRoundResultAnimation());
				break;
		}
	}
}
