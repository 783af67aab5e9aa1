using Server;
using Zt4Proto;

namespace Tests;

/// <summary>
/// Some only want to play, others do at the same server whatever comes to their minds: they call and take it back, answer and go, hang up.
/// For other crowds: LUCK=7 ./test --filter CrowdTests
/// </summary>
public sealed class CrowdTests : IDisposable
{
	/// <summary>Seconds after which a player would rather meet somebody else, and in which he then does.</summary>
	const int Patience = 20, Search = 27;

	readonly ServerUnderTest server = new(("settings.csv", "LoginMsg,accounts_an_hour,10", "LoginMsg,accounts_an_hour,1000"));
	readonly Random dice = new(Luck.Seed);

	public void Dispose() => server.Dispose();

	static ChallengeMsg SomebodyElse => new() { ChallengeType = ChallengeType.ChallengeNormal };

	[Theory]
	[InlineData(3, 5)]
	[InlineData(20, 20)]
	public void Who_wants_to_play_plays_whatever_others_do(int players, int others)
	{
		const int MostCalls = 12;

		Guest[] crowd = [.. Enumerable.Range(0, players + others).Select(number => new Guest(server, $"Guest{number}", dice))];
		var waits = new int[players];
		var calls = new int[players];
		foreach (var guest in crowd)
		{
			guest.Send(new TutorialMsg { TutorialInfo = "0:27" });
			guest.OpenHub();
		}
		for (var second = 0; second < 1800; second++)
		{
			server.Wait(1);
			foreach (var guest in crowd)
				guest.Live();
			for (var i = 0; i < players; i++)
			{
				waits[i] = Play(crowd[i], waits[i]);
				Assert.True(waits[i] <= Patience + Search, $"In second {second} nobody has come for {waits[i]} s. {crowd[i].Describe()}");
				if (second % 60 != 0)
					continue;
				Assert.InRange(crowd[i].Calls.Count - calls[i], 0, MostCalls);
				calls[i] = crowd[i].Calls.Count;
			}
			foreach (var guest in crowd.Skip(players))
				if (dice.Next(4) == 0)
					DoAnything(guest, crowd[dice.Next(players, crowd.Length)]);
		}

		// Where many are online chance binds nobody to a stranger.
		if (!server.Host.World.Matches.AreFew)
			Assert.All(crowd.Take(players), static player => Assert.InRange(player.Opponents.CountBy(static name => name).Max(static met => met.Value), 1, player.Opponents.Count / 3));
	}

	/// <returns>Seconds for which he has waited now.</returns>
	int Play(Guest player, int waited)
	{
		if (player.Match != null)
			return 0;
		if (waited == 0 && dice.Next(10) > 0)
			return 0;
		if (player.IsFree)
			player.Play(waited == 0 ? null : SomebodyElse);
		else if (waited == Patience)
			player.Play(SomebodyElse);
		return waited + 1;
	}

	void DoAnything(Guest guest, Guest other)
	{
		switch (dice.Next(14))
		{
			case 0 when guest.IsThere: guest.HangUp(); break;
			case 1 or 2 or 3: guest.ComeBack(); break;
			case 4 when guest.Match != null: guest.OpenHub(); guest.Send(new HandleStadiumsMsg { StadiumId = 1 }); break;
			case 5 when guest.Searches: guest.Send(new CancelChallengeMsg()); break;
			case 6 when guest.Searches: guest.Play(SomebodyElse); break;
			case 7 when guest.IsFree: guest.Send(new CancelChallengeMsg()); break;
			case 8 when guest.IsFree: guest.PlayCareer(); break;
			case 9 when guest.IsThere && guest.Match == null: guest.OpenHub(); break;
			case 10 when guest.IsFree: guest.Play(new() { Room = guest.Opponents.LastOrDefault() ?? "" }); break;
			case 11 when guest.IsFree && guest.Caller.Length > 0: guest.Play(new() { Room = guest.Caller }); break;
			case 12 when guest.IsFree && other.IsFree && guest != other: server.PlayFriendly(guest.Send, other.Send); break;
			case 13 when guest.IsFree: guest.Play(); break;
		}
	}
}
