/*
 * Plays 30 simulated days as one player against an in-process server and checks both the progress
 * and the log. Each day has six matches, then one pass through a list of requests, a
 * disconnection, a long wait and a new login, with a server restart after every tenth day. Errors
 * logged by the server are collected through an event while the test runs, so a failure that
 * doesn't disturb the client still fails the test.
 */
using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Tests;

/// <summary>Simulates a month of daily play, because many features depend on the date.</summary>
public sealed class MonthTests : IDisposable
{
	readonly ServerUnderTest server = new();
	readonly List<string> errors = [];

	public MonthTests() => Log.Written += RecordLog;

	void RecordLog(string kind, string text)
	{
		if (kind == "error")
			errors.Add(text);
	}

	public void Dispose()
	{
		// Unsubscribing keeps the event from holding on to this object, and errors logged during
		// the shutdown below no longer count.
		Log.Written -= RecordLog;
		server.Dispose();
	}

	/// <summary>The requests of a player who opens every screen once.</summary>
	static IEnumerable<IMessage> AllRequests =>
	[
		new LoadStadiumsMsg(), new LeagueGroupMsg(), new StadiumsPlayerCountMsg { SelectedStadiumId = 1 }, new GetReward(), new GetAttachedGift(),
		new RequestPlayerLvUpReward(), new GetLeagueReward(), new LoteryMsg { LoteryType = LoteryType.GemLotery }, new LoteryMsg(),
		new ChSShopChestMsg { ChestLvId = 31101, Type = BuyType.Ads }, new ChSShopChestMsg { ChestLvId = 30401, Type = BuyType.Coin },
		new BuyIapPackMsg { PackId = "cycle_free_daily" }, new BuyIapPackMsg { PackId = "cycle_free_monthly" },
		new HatPackGetRecord(), new GetHatPack(),
		new OpenStartPack(), new BagReward { RewardType = 5 }, new AdsReward { AdsId = 7 }, new StartAdsAddition(), new ClubLeaderBoardMsg(),
		new RegionLeaderboardMsg(), new NextCanJoinClubsMsg { Count = 5 }, new MyDetailedInfo(), new PlayerDetailedInfoMsg { UserId = 7 },
		new CollectDailyTaskRewardMsg { Type = DailyTaskType.DailyTaskTour }, new WinningStreakChallengeMsg(), new ClubMatchSettledMsg(),
	];

	void PlayMatch(ServerClient client, int day)
	{
		// A result left over from the previous match would end the loop below before its first
		// round.
		client.DiscardMessages();
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		client.Send(new ChallengeMsg());
		server.Wait(4);
		client.Take<StartGameMsg>();
		client.Send(new PlayerIntroFinishedMsg());
		for (var round = 0; round < 30 && !client.Has<YouWinMsg>() && !client.Has<YouLoseMsg>(); round++)
		{
			// The role must be read before the messages are discarded. With day = 3, the player
			// misses and concedes up to round 12, then scores and saves, so the match can still be
			// decided within 30 rounds.
			var isShooter = client.Has<StartShootingMsg>();
			client.DiscardMessages();
			client.Send(new SyncShootingCmdMsg { BallParams = new() { Speed = 2.4f, Direction = { 1, 0.1f * (round % 3), 0.1f }, Strength = 1 } });
			server.Wait(3);

			// Win two of three matches.
			client.Send(isShooter
				? new ShootingResultMsg { IsGoal = day % 3 != 0 || round > 12 }
				: new KeepingResultMsg { IsGoal = day % 3 == 0 && round <= 12 });
			server.Step();
			client.Send(new SkipRoundResultAnimation());
		}
		Assert.True(client.Has<YouWinMsg>() || client.Has<YouLoseMsg>());
	}

	[Fact]
	public void Playing_every_day_for_a_month_raises_the_players_level_league_and_stadium()
	{
		var client = server.Register("Ana");
		for (var day = 0; day < 30; day++)
		{
			// Six consecutive numbers contain two multiples of three, so each day plans four wins
			// and two losses.
			for (var match = 0; match < 6; match++)
				PlayMatch(client, day + match);
			foreach (var request in AllRequests)
			{
				client.Send(new StartWatchVideo { PlayingVideo = true });
				server.Wait(6, step: 3);
				client.Send(request);
				server.Step();
			}
			client.DiscardMessages();
			client.Pipe.Dispose();
			// The 1000 seconds left out make up for the time spent on matches and requests, so
			// each pass takes roughly a day.
			server.Wait(86400 - 1000, step: 1800);
			// This applies to days 9, 19 and 29, so the final checks see a player who has been
			// through a restart.
			if (day % 10 == 9)
				server.Restart();
			client = server.LoginAgain(client);
		}

		Nothing.In(errors);
		var player = server.Host.World.Players[client.Id];
		Assert.True(player is { Stadium: >= 2, Level: >= 30, League.MaxLevel: >= 2, Mails.Count: > 5 }
			&& player.Awards is { LoginDay: >= 29, LastOpenedLetter: >= 3 },
			$"stadium {player.Stadium}, level {player.Level}, league {player.League.MaxLevel}, "
				+ $"login day {player.Awards.LoginDay}, letter {player.Awards.LastOpenedLetter}");
	}
}
