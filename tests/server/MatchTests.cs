/*
 * Plays matches against robots over the message protocol and checks results, rewards, energy,
 * levels and the strength of the robots. EnterMatch searches and gets a robot, because no other
 * player is online. PlayRounds then repeats PlayShot and confirms the end of each round until the
 * server announces a win or a defeat. The client itself reports whether a ball went in, so the
 * tests steer a match with the two flags for scoring and conceding. Messages pile up in the client
 * until they are taken or discarded, which is why most tests discard those from the registration
 * before they enter a match.
 */
using Server;
using Zt4Proto;

namespace Tests;

public sealed class MatchTests : IDisposable
{
	/// <summary>
	/// After how many shots a match in the first stadium is decided if only one player scores. Both players' shots count.
	/// </summary>
	const int ShotsUntilDecided = 4;

	readonly ServerUnderTest server = new();

	public void Dispose() => server.Dispose();

	/// <summary>Searches for an opponent and waits until the match has started.</summary>
	PlayerData EnterMatch(ServerClient client)
	{
		// The stadium has to be chosen before the search, because the challenge itself doesn't
		// name one.
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		client.Send(new ChallengeMsg());
		// A robot steps in after about three seconds if no player is available, so four are
		// enough.
		server.Wait(4);
		// The opponent's data arrives before the player's own, and Take removes the message it
		// returns. Older messages of this type must be gone by now, or they would be mistaken for
		// the opponent.
		var opponent = client.Take<PushPlayerDataMsg>().Data;
		Assert.Equal(client.Id, client.Take<PushPlayerDataMsg>().Data.Id);
		Assert.True(client.Take<StartGameMsg>().InviteFightCanUseSkill);
		client.Send(new ShootInfo { ShootVersion = 7 });
		// The first shot begins only when the introduction is over.
		client.Send(new PlayerIntroFinishedMsg());
		return opponent;
	}

	/// <summary>Plays rounds against a robot until the match is over.</summary>
	void PlayRounds(ServerClient client, bool scores, bool concedes, int maxRounds = 20)
	{
		// Ends early when the match is decided. A small maxRounds leaves it undecided, and 0 plays
		// nothing.
		for (var round = 0; round < maxRounds && !client.Has<YouWinMsg>() && !client.Has<YouLoseMsg>(); round++)
		{
			PlayShot(client, scores, concedes);
			// Gives the server time to move on from the result before the client reports that it
			// is ready.
			server.Wait(8);
			client.Send(new ReadyForNextTurnMsg());
			client.Send(new SkipRoundResultAnimation());
		}
	}

	void PlayShot(ServerClient client, bool scores, bool concedes)
	{
		// The server decides who shoots, so the message that has arrived tells the role. If it
		// isn't StartShootingMsg, StartKeepingMsg must be there.
		if (client.Has<StartShootingMsg>())
		{
			client.Take<StartShootingMsg>();
			client.Send(TwoPlayerMatchTests.Shot);
			// The server holds back a result until the ball can have reached the goal. Three
			// seconds are enough for the result to follow at once.
			server.Wait(3);
			client.Send(new ShootingResultMsg { IsGoal = scores });
		}
		else
		{
			client.Take<StartKeepingMsg>();
			server.Wait(3);
			// IsGoal means the same for both roles: for the keeper, true is a goal for the robot.
			client.Send(new KeepingResultMsg { IsGoal = concedes });
		}
		client.Take<RoundFinishedMsg>();
	}

	[Fact]
	public void Winning_against_a_robot_gives_rewards()
	{
		var client = server.Register("Ana");
		var stadium = server.Host.World.Catalogues.Stadiums[1];
		var player = server.Host.World.Players[client.Id];
		// Read before the match. The coins already include the stadium's award, since a win must
		// add exactly that.
		var (coins, diamonds) = ((uint)player.Coins + stadium.Awards, (uint)player.Diamonds);
		var winnerDiamonds = server.Host.World.Settings.Int("match", "winner_diamond");
		client.DiscardMessages();

		var robot = EnterMatch(client);
		PlayRounds(client, scores: true, concedes: false);

		// Robots have ids below 100001.
		Assert.True(robot is { IsRobot: true, IsOnline: true, RobotGrade: >= 1, Id: > 0 and < 100001 } && robot.Nickname.Length > 0);
		var win = client.Take<YouWinMsg>();
		Assert.True(win.WinerFans > 0);
		Assert.Equal(winnerDiamonds, win.WinnerDiamond);
		Assert.Equal(stadium.LeaguePoints, win.WinnerLeaguePoints);
		// The first fans bring the first fan letter.
		Assert.Equal(1u, client.Take<PushPlayerDataMsg>().Data.CurrentCartaslevelId);
		var balance = client.Take<PushPlayerDataMsg>();
		// The match has cost one of the player's 15 units of energy.
		Assert.Equal((coins, diamonds + (uint)winnerDiamonds, 14u), (balance.Data.CoinCount, balance.Data.Diamond, balance.Data.Energy));
		// The shift binds more tightly than &, so this tests the single bit for PpFans: the
		// message with the new balance must not announce a number of fans.
		Assert.Equal(0u, balance.PushMask & 1 << (int)PLAYER_DATA.PpFans);
		Assert.Equal(1, client.Take<PlayerLevelRecord>().CurLvMatchCount);

		server.Restart();
		var reconnected = server.Connect();
		reconnected.Login(client.Token);
		var profile = reconnected.LoadProfile().BasicData;
		Assert.Equal((win.WinerFans, coins), (profile.Fans, profile.CoinCount));
	}

	/// <summary>
	/// The player had enough energy when choosing the stadium and enough coins when starting the search, but spent them before the match.
	/// </summary>
	[Theory]
	[InlineData(1, 0, 5000, 5000)]
	[InlineData(2, 15, 0, 0)]
	public void A_match_gives_no_rewards_if_the_player_has_run_out_of_energy_or_coins_when_it_starts(
		uint stadium, int energy, int coins, int expectedCoins)
	{
		var client = server.Register("Ana");
		// Makes both stadiums selectable with enough coins, so that the search itself is accepted.
		server.Change(client, static player => (player.Stadium, player.Coins, player.Matches.Played) = (2, 5000, 5));
		client.Send(new HandleStadiumsMsg { StadiumId = stadium });
		client.Send(new ChallengeMsg());
		// Lets the server accept the search while the player can still afford it. The next change
		// takes the energy or the coins away.
		server.Step();
		server.Change(client, player => (player.Energy, player.Coins) = (energy, coins));
		client.DiscardMessages();
		server.Wait(4);
		client.Send(new PlayerIntroFinishedMsg());
		PlayRounds(client, scores: true, concedes: false);

		Assert.Equal((0, 0), (client.Take<YouWinMsg>().WinnerDiamond, client.ReceiveMessages().OfType<LeaguePointsChangedMsg>().Count()));
		// Neither is charged when the other is missing: the row without energy keeps its 5000
		// coins, and the row without coins keeps its 15 units of energy.
		Assert.Equal((expectedCoins, energy), (server.Host.World.Players[client.Id].Coins, server.Host.World.Players[client.Id].Energy));
	}

	[Theory]
	[InlineData(1, 1000, 0, 0, 0)]
	[InlineData(2, 0, 3, 0, 0)]
	[InlineData(3, 0, 0, 10, 0)]
	[InlineData(4, 0, 0, 0, 150)]
	public void A_bonus_from_an_earlier_video_increases_the_reward_for_a_win(int bonus, int coins, int diamonds, int points, int fans)
	{
		var client = server.Register("Ana");
		// With 400 fans a win leaves the player in stadium 1, but 150 more open stadium 2. The
		// stadium checked at the end thus reveals the bonus in fans.
		server.Change(client, player => (player.Bonus.NextWinBonus, player.Fans) = (bonus, 400));
		var (coinsBefore, diamondsBefore) = (server.Host.World.Players[client.Id].Coins, server.Host.World.Players[client.Id].Diamonds);
		var winnerDiamonds = server.Host.World.Settings.Int("match", "winner_diamond");
		client.DiscardMessages();

		EnterMatch(client);
		PlayRounds(client, scores: true, concedes: false);

		var win = client.Take<YouWinMsg>();
		var stadium = server.Host.World.Catalogues.Stadiums[1];
		Assert.Equal((winnerDiamonds + diamonds, stadium.LeaguePoints + points, bonus),
			(win.WinnerDiamond, win.WinnerLeaguePoints, win.RandomAdsType));
		server.Change(client, player =>
		{
			// NextWinBonus has to be 0 again, because a bonus counts for one win.
			Assert.Equal((coinsBefore + (int)stadium.Awards + coins, diamondsBefore + winnerDiamonds + diamonds, 0),
				(player.Coins, player.Diamonds, player.Bonus.NextWinBonus));
			Assert.Equal(fans > 0 ? 2 : 1, player.Stadium);
		});
	}

	[Fact]
	public void The_next_bonus_video_is_only_offered_after_the_current_bonus_was_used()
	{
		var client = server.Register("Ana");
		// Bonus 1 still waits for a win, and bonus 2 is next in line.
		server.Change(client, static player => (player.Bonus.NextWinBonus, player.Bonus.OfferedBonus) = (1, 2));
		client.DiscardMessages();

		client.Send(new StartWatchVideo { PlayingVideo = true });
		server.Wait(10);
		// Watching a video now yields Id 0, which means no offer. Id 2 comes after the win has
		// used up bonus 1.
		Assert.Equal(0, client.Ask(new StartAdsAddition()).Id);
		Assert.Equal(0, client.Take<GetNextRandAds>().Id);

		EnterMatch(client);
		PlayRounds(client, scores: true, concedes: false);
		Assert.Equal(1, client.Take<YouWinMsg>().RandomAdsType);
		Assert.Equal(2, client.Take<GetNextRandAds>().Id);
	}

	/// <summary>The leaderboard and the tasks count the player's consecutive wins, even while the streak challenge is paused.</summary>
	[Theory]
	[InlineData(false, 0, 21)]
	[InlineData(true, 0, 1)]
	[InlineData(true, 15, 16)]
	public void A_win_increases_the_winning_streak_on_the_leaderboard(bool isBetweenChallenges, int winsBefore, int expectedWins)
	{
		const int WinInRow = 9;
		var client = server.Register("Ana");
		server.Change(client, player =>
		{
			(player.Streak.Count, player.Streak.DecidedAtWins, player.Streak.IsCompleted, player.Streak.NextAt) =
				(20, 20, isBetweenChallenges, server.Host.World.Now + 3600);
			// While the challenge is running, its Count of 20 leads to 21. Between challenges that
			// count is ignored and WinsInRow is used: 0 leads to 1, and 15 to 16.
			player.Matches.WinsInRow = winsBefore;
			(player.Tasks.Slots[0].Task, player.Tasks.Slots[0].Step) = (WinInRow, 1);
		});
		client.DiscardMessages();
		EnterMatch(client);
		PlayRounds(client, scores: true, concedes: false);

		var board = client.Ask(new LeaderBoardMsg { Type = Leaderboards.Streaks });
		Assert.Equal(expectedWins, (int)board.MyLeaderboardInfo.Fans);
		// The best robots have a streak of 14 wins.
		Assert.Equal(expectedWins > 14 ? expectedWins : null, (int?)board.LeaderboardInfo.FirstOrDefault(r => r.UserId == client.Id)?.Fans);
		// The task must show the same number as the leaderboard.
		Assert.Equal(expectedWins, server.Host.World.Players[client.Id].Tasks.Slots[0].Progress);
	}

	[Fact]
	public void A_new_player_reaches_the_next_level_after_the_second_win()
	{
		var client = server.Register("Ana");
		for (var match = 0; match < 2; match++)
		{
			client.DiscardMessages();
			EnterMatch(client);
			PlayRounds(client, scores: true, concedes: false);
		}

		Assert.Equal(2, client.Take<PlayerLevelUpgrade>().Current.Level);
		// Messages were discarded before the second match, so this concerns that match alone: the
		// rise to level 2 is reported instead of the progress within a level.
		Assert.False(client.Has<PlayerLevelRecord>());
	}

	/// <summary>
	/// Players who leave the result screen without opening the chest for a new level lose it, unless it is their first one.
	/// </summary>
	[Theory]
	[InlineData(false, 1)]
	[InlineData(true, 0)]
	public void The_chest_for_a_new_player_level_arrives_in_the_mailbox_after_a_disconnect(bool hasReturnedToHub, int expectedChests)
	{
		var client = server.Register("Ana");
		// Marks the free first use as spent, so the chest of this level isn't treated as the
		// player's first.
		server.Change(client, static player => player.Awards.FreeFirstUses.Add("level chest"));
		for (var match = 0; match < 2; match++)
		{
			client.DiscardMessages();
			EnterMatch(client);
			PlayRounds(client, scores: true, concedes: false);
		}
		if (hasReturnedToHub)
			client.Send(new LeagueGroupMsg());
		// The server must have handled the return to the hub before the connection closes, because
		// that return is what gives up the chest.
		server.Step();
		client.Pipe.Dispose();

		for (var login = 0; login < 2; login++)
			Assert.Equal(expectedChests,
				server.LoginAgain(client).Take<AllEmailDataMsg>().Emails.Count(static m => m.Extra == "match_reward"));
	}

	/// <summary>The server must not send the result of a shot before the ball can have reached the goal.</summary>
	[Theory]
	[InlineData(0.2f, true)]
	[InlineData(0.9f, false)]
	[InlineData(null, false)]
	public void Impossible_goals_against_a_robot_do_not_count(float? height, bool isGoal)
	{
		var client = server.Register("Ana");
		client.DiscardMessages();
		EnterMatch(client);
		server.Step();
		// If the robot shoots first, its shot is played to the end so that the client gets its
		// turn. Here too the early report must not bring the result before the ball arrives.
		if (client.Has<StartKeepingMsg>())
		{
			client.Send(new KeepingResultMsg());
			server.Wait(2);
			Assert.False(client.Has<RoundFinishedMsg>());
			server.Wait(2);
			client.Take<RoundFinishedMsg>();
			client.Send(new SkipRoundResultAnimation());
			server.Step();
		}
		client.Take<StartShootingMsg>();
		var shot = TwoPlayerMatchTests.Shot;
		// The third component is the height of the shot: 0.2 can go in, 0.9 can't. With null no
		// shot is sent at all, just the claim of a goal.
		shot.BallParams.Direction[2] = height ?? 0;
		if (height != null)
			client.Send(shot);
		// The claim is sent right away, yet the result may appear only between two and four
		// seconds later.
		client.Send(new ShootingResultMsg { IsGoal = true });
		server.Wait(2);
		Assert.False(client.Has<RoundFinishedMsg>());
		server.Wait(2);

		Assert.Equal(isGoal, client.Take<RoundFinishedMsg>().RoundRet.IsGoal);
	}

	[Fact]
	public void Equal_scores_lead_to_sudden_death()
	{
		var client = server.Register("Ana");
		client.DiscardMessages();
		EnterMatch(client);
		var rounds = 0;
		while (!client.Has<YouWinMsg>() && !client.Has<YouLoseMsg>())
		{
			// Every shot before the eighth is a goal.
			rounds++;
			// Must be read before the messages are discarded below. Discarding them also ensures
			// that the next round doesn't see this round's StartShootingMsg.
			var isShooter = client.Has<StartShootingMsg>();
			client.Send(TwoPlayerMatchTests.Shot);
			server.Wait(3);
			client.DiscardMessages();
			client.Send(isShooter ? new ShootingResultMsg { IsGoal = rounds < 8 } : new KeepingResultMsg { IsGoal = rounds < 8 });
			client.Take<RoundFinishedMsg>();
			client.Send(new SkipRoundResultAnimation());
		}

		// The shots alternate, so seven goals and a miss make it 4:3. That is the first time both
		// have shot equally often with different scores.
		Assert.Equal(8, rounds);
	}

	[Theory]
	[InlineData("cut", 1, false, 15, 0, 0)]
	[InlineData("stop", 1, false, 15, 0, 0)]
	[InlineData("kill", 1, false, 15, 0, 0)]
	[InlineData("cut", ShotsUntilDecided, true, 14, 1, 1)]
	[InlineData("stop", ShotsUntilDecided, true, 14, 1, 1)]
	[InlineData("cut", ShotsUntilDecided, false, 14, 1, 0)]
	public void Losing_the_connection_during_an_undecided_match_against_a_robot_costs_no_energy(
		string interruption, int shots, bool isWinning, uint expectedEnergy, int expectedMatches, int expectedWins)
	{
		var client = server.Register("Ana");
		client.DiscardMessages();
		var coins = server.Host.World.Players[client.Id].Coins;
		EnterMatch(client);
		// Plays all but the last shot with the confirmations that follow. The last one is played
		// without them, so the interruption comes directly after its result.
		PlayRounds(client, scores: isWinning, concedes: !isWinning, shots - 1);
		PlayShot(client, scores: isWinning, concedes: !isWinning);

		(interruption switch { "cut" => client.Pipe.Dispose, "stop" => server.Restart, _ => (Action)server.CrashAndRestart })();
		server.Wait(1);
		var reconnected = server.Connect();
		reconnected.Login(client.Token);

		var profile = reconnected.LoadProfile().BasicData;
		var record = server.Host.World.Players[reconnected.Id].Matches;
		Assert.Equal((expectedEnergy, expectedMatches, expectedWins), (profile.Energy, record.Played, record.Won));
		// A win must have brought coins, and a match that doesn't count must leave them unchanged.
		// For a defeat the coins aren't checked.
		Assert.True(expectedWins > 0 ? profile.CoinCount > coins : expectedMatches > 0 || profile.CoinCount == coins);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Leaving_a_third_match_in_one_week_counts_as_a_defeat(bool scores)
	{
		var client = server.Register("Ana");
		for (var match = 1; match <= 4; match++)
		{
			client.DiscardMessages();
			EnterMatch(client);
			// Two shots can't decide a match that needs at least ShotsUntilDecided, so the player
			// leaves an open match each time, either level or behind.
			for (var shot = 0; shot < 2; shot++)
			{
				PlayShot(client, scores, concedes: true);
				client.Send(new SkipRoundResultAnimation());
			}
			client.Pipe.Dispose();
			// One day per match keeps all four within a week. Steps of an hour get through the day
			// quickly.
			server.Wait(86400, step: 3600);
			client = server.LoginAgain(client);
			// The first two are forgiven, so the matches count 0, 0, 1 and 2. A mail reports each
			// one that counts.
			Assert.Equal(Math.Max(0, match - 2), server.Host.World.Players[client.Id].Matches.Played);
			Assert.Equal(Math.Max(0, match - 2), client.Take<AllEmailDataMsg>().Emails.Count(static m => m.Title == "TXT_Mail_MatchMissed_Title"));
		}
	}

	[Fact]
	public void Losing_in_an_easier_stadium_does_not_make_robots_weaker()
	{
		var client = server.Register("Ana");
		// EnterMatch plays in stadium 1, well below the player's own stadium 5, so the defeat must
		// leave the grade at 30.
		server.Change(client, player => (player.Stadium, player.Matches.RobotGrade) = (5, 30));
		client.DiscardMessages();
		EnterMatch(client);
		PlayRounds(client, scores: false, concedes: true);
		Assert.Equal(30, server.Host.World.Players[client.Id].Matches.RobotGrade);
	}

	[Fact]
	public void Robots_get_stronger_when_the_player_wins_many_matches()
	{
		var client = server.Register("Ana");
		var robots = server.Host.World.Robots;
		float RobotPower(int grade)
		{
			server.Change(client, player => player.Matches.RobotGrade = grade);
			// Player and stadium stay the same, so the grade is what makes the difference.
			return robots.CreateOpponent(server.Host.World.Players[client.Id], server.Host.World.Catalogues.Stadiums[9]).Attributes.Power;
		}

		Assert.True(RobotPower(99) > 1.2f * RobotPower(1), $"{RobotPower(99)} after many wins, {RobotPower(1)} after none");
	}

	[Fact]
	public void The_profile_of_a_robot_with_many_fans_shows_many_wins()
	{
		// Looks at robots 1 to 50 and takes the one with the most fans, whose profile would look
		// odd with few wins.
		var famous = Enumerable.Range(1, 50).Select(n => server.Host.World.Robots.Find((uint)n)!).MaxBy(static p => p.Fans)!;
		Assert.True(famous.Matches.Won > 10, $"{famous.Fans} fans by {famous.Matches.Won} wins");
	}

	[Fact]
	public void Cancelling_the_search_for_an_opponent_prevents_the_match()
	{
		var client = server.Register("Ana");
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		client.Send(new ChallengeMsg());

		client.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);

		client.DiscardMessages();
		// Longer than it takes for a robot to step in, so a search that was still running would
		// have led to a match.
		server.Wait(5);
		Assert.False(client.Has<StartGameMsg>());
	}

	[Fact]
	public void A_player_cannot_start_a_match_in_a_locked_stadium()
	{
		var client = server.Register("Ana");
		// A new player hasn't unlocked stadium 3. The refusal is expected in answer to the search,
		// not to the choice.
		client.Send(new HandleStadiumsMsg { StadiumId = 3 });

		client.Ask(new ChallengeMsg(), out ChallengeFailMsg _);
	}
}
