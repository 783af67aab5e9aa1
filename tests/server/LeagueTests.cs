/*
 * Checks league groups, season ends, mailbox rewards, leaderboards and the league bonus, both
 * through a client's messages and in the server's world. Points are not won in matches: Change
 * hands the test a player, to whom AddPoints or Post is applied directly. Wait and the settable
 * clock carry the server over the end of a season, a week or a day. After such a leap most tests
 * log in again and then ask for the page that should show the result.
 */
using Server;
using Zt4Proto;

namespace Tests;

public sealed class LeagueTests : IDisposable
{
	readonly ServerUnderTest server = new();

	public void Dispose() => server.Dispose();

	[Fact]
	public void A_new_player_joins_a_league_group_of_thirty()
	{
		var client = server.Register("Ana");

		var group = client.Take<LeagueGroupMsg>();

		// Without points she starts in the last place, 30 of 30, which is why her entry is the
		// last in the list below.
		Assert.Equal((30, 1u, 30), (group.Players.Count, group.LeagueLv, group.CurrentPlace));
		Assert.Equal(group.Players.Count, group.Players.DistinctBy(p => p.UserId).Count());
		Assert.Equal(client.Id, group.Players[^1].UserId);
		Assert.All(group.Players, p => Assert.Equal(1, server.Host.World.FindAnyone(p.UserId)!.League.Level));
	}

	[Fact]
	public void Two_wins_improve_the_league_rank_of_a_new_player()
	{
		var client = server.Register("Ana");
		// Somebody must already have points, otherwise a better place would say little about the
		// two wins.
		Assert.Contains(client.Take<LeagueGroupMsg>().Players, p => p.Fans > 0);

		server.Change(client, player => server.Host.World.Leagues.AddPoints(player, 2 * server.Host.World.Catalogues.Stadiums[1].LeaguePoints));
		var group = client.Ask(new LeagueGroupMsg());

		Assert.InRange(group.CurrentPlace, 1, 25);
		Assert.Equal((uint)group.CurrentPlace, client.Ask(new GetLeagueMaxRankMsg { UserId = client.Id }).Rank);
	}

	[Fact]
	public void Players_without_league_points_get_a_consolation_reward()
	{
		var client = server.Register("Ana");
		server.Wait(62 * 3600, step: 3600);

		server.LoginAgain(client);
		Assert.Contains(server.Host.World.Players[client.Id].Mails, static m => m.Extra == "league_reward");
	}

	[Fact]
	public void The_winner_of_a_league_group_is_promoted()
	{
		var client = server.Register("Ana");
		// Far more points than the others in the group can have, so that first place is certain.
		server.Change(client, player => server.Host.World.Leagues.AddPoints(player, 100000));

		// The league season that starts on Monday ends on Wednesday at 24:00 UTC.
		server.Wait(62 * 3600, step: 3600);
		client = server.LoginAgain(client);
		client.Send(new LeagueGroupMsg());

		// The pattern matches whatever comes and only gives the settled group a name; the 0 is
		// never used. The tuple is evaluated from left to right, so the name is set before the
		// last level and place are read.
		Assert.Equal((2u, 1u, 1), (client.Take<LeagueSettledMsg>().Group is var group ? group.LeagueLv : 0, group.LastLeagueLv, group.LastPlace));
		// The robots in the new group already have points, so a single win isn't enough for the first place.
		Assert.True(group.Players.Count(static p => p.Fans > 10) > 5);
		// Exactly one reward mail: neither the settlement nor the new login may post a second one.
		var mail = Assert.Single(server.Host.World.Players[client.Id].Mails, static m => m.Extra == "league_reward");
		Assert.Equal("TXT_Mail_League_Body|1|1", mail.Content);
	}

	/// <summary>At the end of the league period, one player is promoted and the other isn't. Both are in the hub.</summary>
	[Fact]
	public void Players_in_different_leagues_join_separate_groups_in_the_next_season()
	{
		ServerClient ana = server.Register("Ana"), bob = server.Register("Bob");
		server.Change(ana, player => server.Host.World.Leagues.AddPoints(player, 100000));
		var world = server.Host.World;
		// Stops a minute before the season ends, so that both can log in and open the league page
		// while the old season still runs.
		server.Wait(world.Leagues.Clock.SeasonEnd(world.Now) - world.Now - 60, step: 3600);
		(ana, bob) = (server.LoginAgain(ana), server.LoginAgain(bob));
		ana.Send(new LeagueGroupMsg());
		bob.Send(new LeagueGroupMsg());
		// 50 seconds lead to about ten before the end, and the 20 after the heartbeats to about
		// ten behind it. The season thus changes while both are connected.
		server.Wait(50);
		ana.Send(new HeartBeat());
		bob.Send(new HeartBeat());
		server.Wait(20);

		foreach (var (client, league) in new[] { (ana, 2u), (bob, 1u) })
		{
			client.Take<LeagueSettledMsg>();
			// Removes group messages that are still waiting, so that the answer below is the one
			// to this request.
			client.DiscardMessages();
			var group = client.Ask(new LeagueGroupMsg());
			Assert.Equal((league, true), (group.LeagueLv, group.Players.Any(p => p.UserId == client.Id)));
		}
	}

	/// <summary>While a computer sleeps, its connection stays open, but the client doesn't read any messages.</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void The_league_result_is_shown_after_the_players_computer_wakes_up(bool staysConnected)
	{
		var (ana, world) = (server.Register("Ana"), server.Host.World);
		server.Wait(world.Leagues.Clock.SeasonEnd(world.Now) - world.Now - 60, step: 3600);
		ana = server.LoginAgain(ana);
		ana.Send(new LeagueGroupMsg());
		// Passes the end by about a minute without a heartbeat. The result must not be sent to the
		// silent client, or it would be lost while the computer sleeps; it has to wait for the
		// next request.
		server.Wait(120);
		Assert.False(ana.Has<LeagueSettledMsg>());

		if (!staysConnected)
			ana = server.LoginAgain(ana);
		ana.Send(new LeagueGroupMsg());
		ana.Take<LeagueSettledMsg>();
	}

	[Fact]
	public void League_points_won_after_the_end_of_a_league_period_count_for_the_next_one()
	{
		var client = server.Register("Ana");
		server.Wait(62 * 3600, step: 3600);

		// The season is over, but she has not logged in since. The points must not go to the old
		// group: her new entry has to show exactly these 10.
		server.Change(client, player => server.Host.World.Leagues.AddPoints(player, 10));

		var ownEntry = server.LoginAgain(client).Ask(new LeagueGroupMsg()).Players.Single(p => p.UserId == client.Id);
		Assert.Equal(10, ownEntry.Fans);
	}

	[Fact]
	public void Requesting_the_rewards_in_a_mailbox_message_again_returns_nothing()
	{
		var client = server.Register("Ana");
		var mail = Assert.Single(client.Take<AllEmailDataMsg>().Emails);
		var diamondsBefore = server.Host.World.Players[client.Id].Diamonds;

		// The same mail is named twice in one request and must be paid once: one attachment with
		// 10 diamonds and one chest. A later request gets nothing, and the balance below has grown
		// by 10, not 20.
		var taken = client.Ask(new GetAttachmentMsg { Id = { mail.Id, mail.Id } });
		Assert.Equal((10, 1), (Assert.Single(taken.Attachments).DiamondCount, taken.Attachments[0].ChestContent.Count));

		Assert.Empty(client.Ask(new GetAttachmentMsg { Id = { mail.Id } }).Attachments);
		client.Ask(new DeleteEmailMsg { Id = { mail.Id } });
		server.Change(client, player => Assert.Equal(diamondsBefore + 10, player.Diamonds));
	}

	[Fact]
	public void Players_see_the_rewards_in_mailbox_messages_that_the_server_deletes()
	{
		var client = server.Register("Ana");
		// Lets the first mail expire now, so that the next login finds it due for deletion and has
		// to show what was in it.
		server.Change(client, player => player.Mails[0].DelTime = server.Host.World.Now);
		client = server.LoginAgain(client);
		client.Ask(new GainRewardMsg(), out GainRewardMsg expired);
		Assert.Equal([10002u, 30101u], expired.Rewards.Select(static r => r.Id));

		client.Send(new GainRewardMsg { Id = expired.Id });
		server.Change(client, player =>
		{
			// Runs up to and including the maximum and so posts one mail too many: with a maximum
			// of 3 it would be four. One has to give way, and its 100 coins must be shown as a
			// single reward.
			for (var mail = 0; mail <= server.Host.World.Settings.Int("mail", "max"); mail++)
				server.Host.World.Mailbox.Post(player, MailKind.MatchReward, [new(Wallet.CoinItem, 100)]);
		});
		Assert.Equal(100u, Assert.Single(client.Take<GainRewardMsg>().Rewards).Count);
	}

	[Fact]
	public void Leaderboards_show_the_players_own_rank()
	{
		var client = server.Register("Ana");
		for (var type = 0u; type < 4; type++)
		{
			var board = client.Ask(new LeaderBoardMsg { Type = type });
			Assert.True(board.LeaderboardInfo.Count > 5 && board.MyLeaderboardInfo.Rank > 0);
			// OrderByDescending keeps equal entries in their order, so ties pass and only a wrong
			// order fails.
			Assert.Equal(board.LeaderboardInfo.OrderByDescending(r => r.Fans), board.LeaderboardInfo);
		}
	}

	[Fact]
	public void Leaderboards_restart_every_week()
	{
		// A Sunday, one minute before midnight UTC. The 70 seconds below end ten seconds into the
		// new week.
		server.Clock.Set(new(2026, 3, 8, 23, 59, 0, TimeSpan.Zero));
		var client = server.Register("Ana");
		// Asks the server anew with each call, so the same sum can be compared before and after
		// the change of week.
		LeaderBoardMsg Board(uint type) => client.Ask(new LeaderBoardMsg { Type = type });
		long Sum(uint type) => Board(type).LeaderboardInfo.Sum(r => r.Fans);
		var (points, streaks) = (Sum(Leaderboards.Everyone), Sum(Leaderboards.Streaks));

		server.Wait(70);
		server.Change(client, player => server.Host.World.Leagues.AddPoints(player, server.Host.World.Catalogues.Stadiums[1].LeaguePoints));

		// The points must fall below a quarter, while the streaks only have to be lower than
		// before.
		Assert.True(Sum(Leaderboards.Everyone) < points / 4 && Sum(Leaderboards.Streaks) < streaks,
			$"{Sum(Leaderboards.Everyone)} of {points}, {Sum(Leaderboards.Streaks)} of {streaks}");
		// One win right after the restart must not be enough for the top ten.
		Assert.True(Board(Leaderboards.Everyone).MyLeaderboardInfo.Rank > 10, $"{Board(Leaderboards.Everyone).MyLeaderboardInfo.Rank}");
	}

	/// <summary>Players mostly open the cards of robots, so these are tested, too.</summary>
	[Fact]
	public void Player_cards_show_the_best_leaderboard_rank_of_earlier_weeks()
	{
		var client = server.Register("Ana");
		PlayerKickData Card(uint player) => client.Ask(new PlayerDetailedInfoMsg { UserId = player }).DetailedInfo.KickData;
		var first = client.Ask(new LeaderBoardMsg()).LeaderboardInfo[0].UserId;
		server.Change(client, player => server.Host.World.Leagues.AddPoints(player, 500));
		// Both cards are kept from the first week, to be compared with those of the next one.
		var (robot, ownEntry) = (Card(first), Card(client.Id));
		Assert.Equal(1, robot.MaxGlobalRanking);
		Assert.InRange(ownEntry.MaxGlobalRanking, 2, 1000);

		server.Clock.Advance(7 * 86400);
		client = server.LoginAgain(client);
		// A single point brings her into the new week with a weak result. Her card must still show
		// the better rank of the week before.
		server.Change(client, player => server.Host.World.Leagues.AddPoints(player, 1));

		Assert.InRange(Card(first).MaxGlobalRanking, 1, 2);
		Assert.True(Card(first).MaxWinningStreak >= robot.MaxWinningStreak);
		Assert.Equal(ownEntry.MaxGlobalRanking, Card(client.Id).MaxGlobalRanking);
	}

	[Fact]
	public void The_league_page_shows_the_coins_that_the_server_pays_after_the_system_clock_is_set_back()
	{
		var client = server.Register("Ana");
		// Registration may have sent a LeagueCoinAward already; the one read below has to come
		// after the clock was set back.
		client.DiscardMessages();
		server.Clock.Set(server.Clock.GetUtcNow().AddDays(-1));
		server.Wait(2);

		var shown = client.Take<LeagueCoinAward>().LastSettleTime;
		Assert.Equal(288, server.Host.World.Leagues.BonusCoins(server.Host.World.Players[client.Id]));
		// The settle time must lie eight hours behind the new clock, not in its future. These
		// 28800 seconds belong to the 288 coins above, one for every hundred seconds; the five
		// extra seconds allow for the time the test takes.
		Assert.InRange(server.Host.World.Now - shown, 8 * 3600, 8 * 3600 + 5);
	}

	[Fact]
	public void A_slow_client_clock_does_not_reduce_the_league_bonus_of_a_returning_player()
	{
		var client = server.Register("Ana");
		server.Clock.Advance(86400);
		client = server.LoginAgain(client);
		// The message must reach back over the whole day of absence, with up to ten seconds of
		// tolerance for the login.
		Assert.InRange(server.Host.World.Now - client.Take<LeagueCoinAward>().LastSettleTime, 86400, 86410);
	}
}
