/*
 * Plays matches between two clients, Ana and Bob, and checks that both agree on kicks, score,
 * stake and winner, even over slow or broken connections. Other tests cover what surrounds a
 * match: invitations, rematches, challenges, refunds and cancelled games. Each test creates its
 * own IsolatedClients, brings both players into a hub or a match, acts for one of them and then
 * polls with Until or PlayUntil until the expected state appears on the screens. The text passed
 * to these calls names what was awaited.
 */
using ZT4.Client;

namespace Tests.Match;

/// <summary>
/// The clients are dynamic, so their values are cast before most assertions. Extension methods such
/// as Zip, Concat and Count can't be called on a dynamic value, and a lambda can't be passed to a
/// call that is bound at run time.
/// </summary>
public class MultiplayerTests
{
	/// <summary>The server only updates every eighth of a second, so messages between the two clients are delayed.</summary>
	[Fact]
	public void Both_clients_simulate_identical_shots()
	{
		using var clients = new IsolatedClients("Ana", "Bob") { FramesPerServerUpdate = 4 };
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatchInFirstStadium();
		ana.StartLog();
		bob.StartLog();
		// Each player shoots once per round here, so four kicks are two rounds.
		clients.PlayUntil(() => ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4, "two rounds");

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		// Kicks that end with "True" are goals. Without at least one, the lists could agree
		// although no goal was ever compared.
		Assert.Contains(((List<string>)ana.Kicks), kick => kick.EndsWith("True"));
		Assert.Equal((List<string>)ana.ScoreMarks, (List<string>)bob.ScoreMarks);
		// Checks the latest entry: three marks for each player, of which the first must be decided
		// and the others may still be dots, as in "ox. xo.".
		Assert.Matches("^[ox][ox.]{2} [ox][ox.]{2}$", ((List<string>)ana.ScoreMarks)[^1]);
		// Zip stops at the end of the shorter log, so one client may be a few lines ahead. The
		// minimum count below keeps an almost empty log from passing.
		var logLines = ((List<string>)ana.ReadLog()).Zip((List<string>)bob.ReadLog()).ToList();
		Assert.True(logLines.Count > 1000, $"Only {logLines.Count} log lines");
		// The log contains several lines for each frame, but only the line with the ball's position has the frame number.
		var frame = "";
		foreach (var (hers, his) in logLines)
		{
			// This runs before the comparison, so if the position itself differs, the message
			// already shows the right frame.
			if (hers.Contains("ballPos"))
				frame = hers;
			Assert.True(hers == his, $"The clients disagree from here on: {frame}\n  {hers}\n  {his}");
		}
	}

	/// <summary>The shooter must not wait longer than the shot command needs to the keeper's client and back.</summary>
	[Fact]
	public void On_a_slow_connection_the_ball_is_still_kicked_soon_after_the_swipe()
	{
		using var clients = new IsolatedClients(60, rounds: 3, static (network, time) => new(network, time, 0.08), "Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		clients.PlayUntil(() => ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4, "two rounds");

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		// Both lists are checked, because the players take turns at shooting. A kick that comes
		// too early, before 0.8 s, fails as well as a late one.
		Assert.All(((List<double>)ana.KickDelays).Concat((List<double>)bob.KickDelays), wait => Assert.InRange(wait, 0.8, 1.45));
	}

	/// <param name="delay">The delay to the server and the maximum additional random delay, both in seconds</param>
	/// <param name="stallsPerMinute">How often the connection stalls per minute</param>
	[Theory]
	[InlineData(15, 0.5, 0.3, 30)]
	[InlineData(60, 0.1, 0.5, 60)]
	public void Both_clients_agree_on_all_goals_over_a_bad_connection(float frameRate, double delay, double jitter, double stallsPerMinute)
	{
		// In the first case, a message needs between 0.5 and 0.8 s, in the second between 0.1 and
		// 0.6 s, apart from stalls.
		using var clients = new IsolatedClients(frameRate, rounds: 3, (network, time) => new(network, time, delay, jitter, stallsPerMinute),
			"Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.PlayMatch();

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		// The goals of both players are added up: a score of "2:1" requires three kicks that end
		// with "True". Counting Ana's list is enough, since Bob's has just been found equal.
		Assert.Equal($"{((List<string>)ana.Kicks).Count(static kick => kick.EndsWith("True"))}", $"{((string)ana.Score).Split(':').Sum(int.Parse)}");
	}

	[Fact]
	public void The_kick_animation_stays_in_time_with_the_ball_when_the_frame_rate_drops()
	{
		using var clients = new IsolatedClients(60, rounds: 3, static (network, time) => new(network, time, 0.03, 0.1), "Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		clients.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		// The frames only become longer when both players are in the round, so loading and
		// matchmaking are not affected.
		ana.MaxFrameLength = bob.MaxFrameLength = 20;
		clients.PlayUntil(() => ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4, "two rounds");

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		// The worse of the two clients decides, so neither animation may overshoot by more than
		// 0.03.
		Assert.InRange(Math.Max((float)ana.KickOvershoot, (float)bob.KickOvershoot), 0, 0.03f);
	}

	[Fact]
	public void Both_clients_agree_on_the_winner_of_a_match()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		// The second match uses the same clients, so anything left over from the first would show
		// up in the kicks, the winner or the score.
		for (var match = 0; match < 2; match++)
		{
			clients.PlayMatch();
			Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
			Assert.NotEqual((bool)ana.HasWon, (bool)bob.HasWon);
			// Each client shows its own player's goals first, so "3:1" for Ana must be "1:3" for
			// Bob.
			Assert.Equal((string)ana.Score, string.Join(':', ((string)bob.Score).Split(':').Reverse()));
		}
		Nothing.In((List<string>)ana.Errors);
		Nothing.In((List<string>)bob.Errors);
	}

	[Fact]
	public void A_player_wins_when_the_opponent_stays_disconnected()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		LeaveAfterOneKick(clients);
		Assert.True((bool)ana.HasWon);
		clients.Until(() => ana.ShowsMessage("Bob lost the connection"), "the message that Bob was disconnected", 3);
		Assert.False((bool)ana.ShowsConnectionWarning);
		clients.Until(() => ana.TryReachHub(), "the hub");

		bob.LoseConnection();
		// HasWon is null as long as there is no result. The comparison with false keeps waiting in
		// that case, whereas negating null would throw.
		clients.Until(() => bob.HasWon == false && bob.ShowsMessage("You were away too long."), "Bob's defeat and its reason", 15);
	}

	[Fact]
	public void A_match_continues_after_a_player_reconnects()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		clients.PlayUntil(() => ana.Kicks.Count == 2 && bob.Kicks.Count == 2, "two shots");
		// A round is a single shot here. Waiting for its end first makes sure that the next
		// condition finds the third round and not the rest of the second.
		clients.Until(() => !ana.IsInRound && !bob.IsInRound, "the end of the second round");
		clients.Until(() => ana.IsInRound && bob.IsInRound, "the third round");
		var score = (string)ana.Score;
		Assert.False((bool)ana.ShowsConnectionWarning);
		bob.LoseConnection();
		// The old round must have closed, or the wait for Bob's return below would succeed at
		// once.
		clients.Until(() => !bob.IsInRound, "Bob's round to close");
		// Players press Escape when the match stops, because they expect the pause menu. The game must still reconnect.
		bob.Press("Escape");
		clients.Until(() => ana.ShowsConnectionWarning, "the connection warning", 2);
		clients.Until(() =>
		{
			// This is checked at each poll, not just at the end: Bob must get back into the match
			// without passing through the main view.
			Assert.NotEqual(ViewID.MainView, (string)bob.View);
			return bob.IsInRound;
		}, "the return to the match", 15);
		Assert.Equal(score, (string)ana.Score);
		Assert.Equal(score, string.Join(':', ((string)bob.Score).Split(':').Reverse()));
		Assert.True((bool)bob.ShowsScore);
		clients.Until(() => !ana.ShowsConnectionWarning, "the connection warning to disappear", 2);

		clients.PlayUntil(() => ana.HasWon != null && bob.HasWon != null, "the result");
		Assert.NotEqual((bool)ana.HasWon, (bool)bob.HasWon);
		// Compares the kicks from the third one on, which are those after the interruption.
		Assert.Equal(((List<string>)ana.Kicks)[2..], ((List<string>)bob.Kicks)[2..]);
	}

	[Fact]
	public void A_player_can_still_join_the_match_after_a_disconnect_during_matchmaking()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		// The single & is intended: it calls TryReachHub for both players at each poll. With &&,
		// Bob would not move until Ana had arrived.
		clients.Until(() => ana.TryReachHub() & bob.TryReachHub(), "both players in the hub");
		bob.LookForOpponent();
		clients.WaitOneSecond();
		// Bob is already searching when he freezes, so the match is found while his game can't
		// react. He then loses the connection as well and has to learn about the match after
		// reconnecting.
		bob.IsFrozen = true;
		ana.LookForOpponent();
		clients.Until(() => ana.Shows("VS"), "the match");
		bob.IsFrozen = false;
		bob.LoseConnection();
		clients.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		Assert.True((bool)bob.SeesOpponent);
	}

	[Fact]
	public void Players_keep_their_attributes_when_they_restart_the_game_during_a_match()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		clients.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		// Taken during the round, so that the values after the restart are compared with those of
		// the same match.
		var before = bob.MaxBallSpeeds;
		bob.Restart();
		clients.Until(() => bob.IsInRound, "the return to the match", 15);

		Assert.Equal(before, bob.MaxBallSpeeds);
	}

	[Fact]
	public void The_match_menu_does_not_pause_a_match_between_two_players()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		clients.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		ana.SwitchToAnotherWindow();
		clients.WaitOneSecond();
		// Switching to another window must not open the menu; only Escape does, below.
		Assert.False((bool)ana.CanTap("GiveUpButton"));
		ana.Press("Escape");
		bob.Press("Escape");
		clients.Until(() => ana.CanTap("GiveUpButton") && bob.CanTap("GiveUpButton"), "the menu", 5);
		// Nobody swipes here. The kick can only come if the match continues behind the open menus
		// until the shot is made automatically.
		clients.Until(() => ana.Kicks.Count == 1 && bob.Kicks.Count == 1, "the automatic shot", 25);
	}

	/// <summary>At two seconds per frame, a round takes a minute without any swipe.</summary>
	[Fact]
	public void A_player_with_a_very_low_frame_rate_stays_in_the_match()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		clients.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		bob.SecondsPerFrame = 2;
		// Two rounds of about a minute need some 120 s, so the limit of 180 s leaves a reserve.
		clients.Until(() => ana.Kicks.Count == 2, "one shot by each player", 180);
	}

	[Fact]
	public void Raising_the_stake_during_a_match_doubles_the_winners_prize()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		uint before = ana.Coins;
		clients.Until(() => ana.CanTap("RaiseBtn"), "the first round");
		Assert.Equal(200, (int)ana.Pot);
		ana.Tap("RaiseBtn");
		// Bob accepts in two steps: the flashing button opens the confirmation window, and only
		// the button in there raises the stake.
		clients.Until(() => bob.CanTap("FlashButton"), "the request to raise the stake");
		bob.Tap("FlashButton");
		clients.Until(() => bob.CanTap("confirmBtn"), "the confirmation window");
		bob.Tap("confirmBtn");
		clients.Until(() => ana.Pot == 400 && bob.Pot == 400, "the raised stake", 5);

		// After reconnecting, Bob must be told the raised stake of 400 again, not the 200 with
		// which the match began.
		bob.LoseConnection();
		clients.Until(() => !bob.IsInRound, "Bob's round to close");
		clients.Until(() => bob.IsInRound, "the return to the match", 15);
		Assert.Equal(400, (int)bob.Pot);

		// Bob leaves, which makes Ana the winner whose coins are checked.
		LeaveAfterOneKick(clients);
		clients.Until(() => ana.TryReachHub(), "the hub");
		Assert.Equal(before + 300 + 100, (uint)ana.Coins);
	}

	/// <summary>The opponent wants to see the next shot before deciding.</summary>
	[Fact]
	public void An_unanswered_offer_to_raise_the_stake_expires_with_the_next_shot()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		clients.Until(() => ana.CanTap("RaiseBtn"), "the first round");
		ana.Tap("RaiseBtn");
		clients.Until(() => bob.CanTap("FlashButton"), "the request to raise the stake");
		bob.Tap("FlashButton");
		clients.Until(() => bob.CanTap("confirmBtn"), "the confirmation window");
		// Bob leaves the confirmation window open during the shot, so the offer has to expire even
		// at this last step.
		clients.PlayUntil(() => ana.Kicks.Count > 0, "the first shot");
		Assert.False(bob.CanTap("confirmBtn") || bob.CanTap("FlashButton"));
		Assert.Equal((200, 200), ((int)ana.Pot, (int)bob.Pot));

		// The expired offer must not block a new one. This time Bob asks, which shows that either
		// player can do so.
		clients.Until(() => ana.CanTap("RaiseBtn") && bob.CanTap("RaiseBtn"), "the button to raise the stake", 20);
		bob.Tap("RaiseBtn");
		clients.Until(() => ana.CanTap("FlashButton"), "Bob's request to raise the stake");
	}

	[Fact]
	public void The_stake_cannot_be_raised_in_a_match_without_rewards()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.PlayMatch();
		clients.Until(() => ana.CanTap("AgainButton") && bob.CanTap("AgainButton"), "both result screens");
		// Rewards are removed between the matches, before either player asks for the second one.
		clients.RemoveRewards();
		ana.Tap("AgainButton");
		bob.Tap("AgainButton");
		clients.Until(() => ana.Shows("Honour"), "the note that there is no reward", 20);
		ana.SaveScreenshot("honour");
		clients.Until(() => ana.IsInRound && bob.IsInRound, "their second match");

		Assert.False(ana.CanTap("RaiseBtn") || bob.CanTap("RaiseBtn"));
	}

	/// <summary>Friends must stay matched in the hub and after "Play again", even if one of them is slower or reaches a new level.</summary>
	[Fact]
	public void Friends_who_search_for_another_match_are_matched_with_each_other_again()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.PlayMatch();
		clients.Until(() => ana.CanTap("AgainButton") && bob.CanTap("AgainButton"), "both result screens");
		ana.Tap("AgainButton");
		clients.Until(() => bob.ShowsText("Opponent", "Ana wants to play again!"), "Ana's request on Bob's result screen");
		clients.Until(() => ana.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Bob… "), "Bob's name on Ana's screen", 5);
		// Bob hesitates for 300 frames. Ana's request has to stay open that long instead of
		// leading her to someone else.
		for (var frame = 0; frame < 300; frame++)
			clients.Frame();
		bob.Tap("AgainButton");
		// TryCloseResult is called at each poll, and the wait only ends when nothing is left to
		// close for Bob.
		clients.Until(() => !bob.TryCloseResult() && ana.IsInRound && bob.IsInRound, "their second match");

		Assert.Equal(("Bob", "Ana"), ((string)ana.Opponent, (string)bob.Opponent));
		clients.PlayUntil(() => ana.CanTap("AgainButton") && bob.CanTap("AgainButton"), "the result, with a new level");
		ana.Tap("AgainButton");
		clients.Until(() => ana.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Bob… "), "the search for a third match", 5);

		// A search from the hub must find the friend, too.
		ana.Tap("ChallengeBackButton");
		Assert.False(ana.CanTap("ElseButton"), "Ana is returning to the hub, so no new match may start.");
		clients.Until(() => ana.TryReachHub() & bob.TryReachHub(), "both players in the hub");
		ana.LookForOpponent();
		// Ana's search must name Bob and still offer another opponent, while Bob gets an
		// invitation without having searched himself.
		clients.Until(() => ana.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Bob… ") && ana.CanTap("ElseButton")
			&& bob.CanTap("JoinButton"),
			"the search for Bob and the invitation in his hub", 5);
		bob.LookForOpponent();
		clients.Until(() => ana.IsInRound && bob.IsInRound, "their third match");
		Assert.Equal("Bob", (string)ana.Opponent);
	}

	/// <summary>Without energy, this player has no other button for starting a match.</summary>
	[Fact]
	public void A_player_without_energy_still_sees_a_friends_invitation()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.Until(() => ana.TryReachHub() & bob.TryReachHub(), "both players in the hub");
		// This has to happen before the match, which uses up Bob's last energy. His result screen
		// then has no button for another match, as the next wait requires.
		clients.LimitToOneMatch("Bob");
		clients.PlayMatch();
		clients.Until(() => ana.CanTap("AgainButton") && bob.View == ViewID.ResultView && !bob.CanTap("AgainButton"),
			"both result screens");
		ana.Tap("AgainButton");
		clients.Until(() => bob.View == ViewID.ResultView && bob.CanTap("JoinButton"), "Ana's invitation on Bob's result screen", 10);
		bob.SaveScreenshot("call-without-energy");
	}

	/// <summary>Bob waits until Ana's match has ended. Ana then sees his invitation immediately.</summary>
	[Fact]
	public void Matchmaking_waits_for_a_friend_who_is_in_another_match()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.MakeFriends();
		ana.LookForOpponent();
		clients.Until(() => ana.CanTap("ElseButton"), "Ana's search for Bob", 10);
		// Bob isn't searching yet, so Ana takes another opponent. This puts her into a match
		// without him.
		ana.Tap("ElseButton");
		clients.Until(() => ana.IsInRound, "Ana's match against another opponent", 60);
		bob.LookForOpponent();
		clients.Until(() => bob.ShowsText("HomeOrVisitText", "Ana is still playing…"), "the note that Ana is playing", 5);
		// The long wait shows that Bob's search doesn't end by itself or look like a lost
		// connection, and that he can still leave or choose someone else.
		for (var second = 0; second < 35; second++)
			clients.WaitOneSecond();
		Assert.False(bob.ShowsConnectionWarning || !bob.CanTap("ElseButton") || !bob.CanTap("ChallengeBackButton"));

		clients.PlayUntil(() => ana.View == ViewID.ResultView, "the end of Ana's match");
		clients.Until(() => ana.CanTap("JoinButton") && bob.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Ana… "), "Bob's invitation",
			2);
		ana.Tap("JoinButton");
		clients.Until(() => ana.IsInRound && bob.IsInRound, "their match");
	}

	[Fact]
	public void A_player_waiting_for_a_friend_who_is_playing_in_career_mode_can_choose_another_opponent()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.MakeFriends();
		bob.EnterCareer();
		// Gives the news that Bob is in career mode time to arrive before Ana searches.
		clients.WaitOneSecond();
		ana.LookForOpponent();
		clients.Until(() => ana.ShowsText("HomeOrVisitText", "Bob is playing career mode…"), "the note that Bob is in the career", 5);
		ana.SaveScreenshot("friend-in-career");
		clients.Until(() => ana.CanTap("ElseButton"), "the button for another opponent", 15);
		ana.Tap("ElseButton");
		clients.Until(() => ana.IsInRound, "a match against another opponent", 60);
	}

	/// <summary>
	/// With a slow connection, Bob's refusal arrives after Ana has asked for another opponent. If the refusal returned her to the hub, the
	/// server would continue the search and charge her for a match that she never sees.
	/// </summary>
	[Fact]
	public void Choosing_another_opponent_works_even_if_a_friend_declines_the_rematch_at_the_same_moment()
	{
		using var clients = new IsolatedClients("Ana", "Bob") { FramesPerServerUpdate = 6 };
		dynamic ana = clients[0], bob = clients[1];
		clients.PlayMatch();
		clients.Until(() => !bob.TryCloseResult() && bob.TryReachHub() && ana.CanTap("AgainButton"), "Bob's hub and Ana's result screen");
		ana.Tap("AgainButton");
		clients.Until(() => ana.CanTap("ElseButton") && bob.CanTap("LaterButton"), "Ana's invitation", 10);
		clients.WaitOneSecond();
		// There is no wait between the two taps, so Ana chooses before she can have seen Bob's
		// refusal.
		bob.Tap("LaterButton");
		ana.Tap("ElseButton");
		clients.Until(() => ana.IsInRound, "a match against another opponent");
	}

	/// <summary>Bob's game freezes while the match is loading. After a while, Ana gets a button to leave.</summary>
	[Fact]
	public void Leaving_a_match_that_never_starts_refunds_the_entry_fee()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.Until(() => ana.TryReachHub() & bob.TryReachHub(), "both players in the hub");
		uint before = ana.Coins;
		clients.StartMatch();
		// Waiting until Ana has paid is essential. If her coins had not gone down first, the
		// comparison at the end would succeed without any refund.
		clients.Until(() => ana.View == "GameCore/MatchView" && bob.View == "GameCore/MatchView" && ana.Coins < before, "the match");
		bob.IsFrozen = true;
		clients.Until(() => ana.CanTap("LeaveButton"), "the button to leave", 40);
		ana.SaveScreenshot("late-opponent");
		ana.Press("Escape");
		clients.Until(() => ana.CanTap("alertBtn") && ana.ShowsText("message", "Bob lost the connection"),
			"the reason for returning to the hub", 5);
		ana.Tap("alertBtn");
		clients.Until(() => ana.TryReachHub(), "the hub", 5);
		Assert.Equal(before, (uint)ana.Coins);
	}

	/// <summary>
	/// Ana has posted a challenge in the chat. Before anyone accepts it, she starts a normal search. She doesn't have to confirm the match
	/// again.
	/// </summary>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Accepting_a_challenge_starts_the_match_even_if_the_challenger_is_searching_for_an_opponent(bool areFriends)
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.Until(() => ana.TryReachHub() & bob.TryReachHub(), "both players in the hub");
		// Friends are a separate case because a normal search waits for the friend, as the tests
		// above show. The accepted challenge must take precedence over both kinds of search.
		if (areFriends)
			clients.MakeFriends();
		ana.Tap("ChatButton");
		clients.WaitOneSecond();
		ana.Tap("Vs");
		ana.Tap("SureButton");
		clients.WaitOneSecond();
		ana.Press("Escape");
		clients.Until(() => ana.TryReachHub() && bob.CanTap("CallButton"), "Ana's hub and the challenge in Bob's");
		// The challenge is still open when this search begins, so Ana has both at the same time.
		ana.LookForOpponent();
		clients.WaitOneSecond();
		bob.Tap("CallButton");
		// Ana taps nothing after Bob has accepted, so the match must start without her
		// confirmation.
		clients.Until(() => ana.IsInRound && bob.IsInRound, "their match", 20);
		Assert.Equal("Bob", (string)ana.Opponent);
	}

	[Fact]
	public void A_rematch_starts_when_both_friends_have_asked_for_it()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartFriendlyMatch();
		clients.PlayUntil(() => ana.CanTap("RematchButton") && bob.CanTap("RematchButton"), "the end of the match");
		bob.Tap("RematchButton");
		clients.Until(() => ana.ShowsText("Desc", "Bob wants to play again!") && bob.ShowsTextWithNumber("Desc", "Waiting for Ana… "),
			"Bob's request on both result screens", 5);
		clients.WaitOneSecond();
		Assert.False(ana.CanTap("JoinButton"), "The result screen already shows the request.");
		ana.Tap("RematchButton");
		clients.Until(() => ana.IsInRound && bob.IsInRound, "the rematch");
		// The first match has already set this state on both clients, so it must be reset for the
		// rematch.
		Assert.False(ana.IsCelebrationOver || bob.IsCelebrationOver, "The second match must show its own fireworks.");
		clients.PlayUntil(() => ana.CanTap("RematchButton") && bob.CanTap("RematchButton"), "the end of the rematch");

		// Ana has returned to the hub and declines another rematch.
		bob.Tap("RematchButton");
		// Bob has already asked when Ana leaves. His request must therefore follow her and appear
		// as an invitation that she can decline.
		ana.Tap("LeaveButton");
		clients.Until(() => ana.CanTap("LaterButton"), "Bob's invitation", 10);
		clients.WaitOneSecond();
		ana.Tap("LaterButton");
		clients.Until(() => bob.ShowsText("Desc", "Ana isn't coming."), "Ana's refusal", 5);
	}

	[Fact]
	public void A_rematch_request_goes_to_the_opponent_even_if_the_player_has_also_posted_a_challenge()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		// Bob posts a challenge of his own before the friendly match begins. His later request for
		// a rematch must still reach Ana.
		clients.StartFriendlyMatch(() =>
		{
			clients.WaitOneSecond();
			clients.PostChallenge(bob);
			clients.WaitOneSecond();
			bob.Press("Escape");
		});
		clients.PlayUntil(() => ana.CanTap("RematchButton") && bob.CanTap("RematchButton"), "the end of the match");
		bob.Tap("RematchButton");
		clients.Until(() => ana.ShowsText("Desc", "Bob wants to play again!"), "Bob's request on Ana's result screen", 5);
	}

	[Fact]
	public void Starting_a_friendly_match_ends_a_running_practice_match()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		// Ana is choosing a stadium for a practice match when the friendly match calls her away.
		clients.StartFriendlyMatch(() =>
		{
			clients.WaitOneSecond();
			ana.Tap("EixtButton");
			ana.StartPractice();
			clients.Until(() => ana.View == ViewID.StadiumsView, "the stadium selection for a practice match", 5);
		}, startDelay: 18);
		clients.PlayUntil(() => ana.Kicks.Count == 2 && bob.Kicks.Count == 2, "one shot by each player");
		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		// The stadium must be that of the friendly match on both clients, whatever Ana was doing
		// in the practice selection.
		Assert.Equal((string)ana.Stadium, (string)bob.Stadium);
		bob.Leave();
		clients.Until(() => ana.CanTap("LeaveButton"), "the end of the match", 20);
		Nothing.In((List<string>)ana.Errors);
	}

	/// <summary>Bob dives for each shot, so a save is plausible and the server can't know who is right.</summary>
	[Fact]
	public void A_match_is_cancelled_when_the_clients_disagree_about_a_goal_for_the_second_time()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatch();
		uint coins = ana.Coins;
		bob.DeniesGoals = true;
		clients.PlayUntil(() => ana.ShowsText("Top", "Retake!") && bob.ShowsText("Top", "Retake!"), "a goal that Bob denies");
		var score = (string)ana.Score;
		// Waits until the notice is gone and Ana is shooting again, so the score is read during
		// the repeated shot. The disputed goal must not have been counted.
		clients.Until(() => ana.IsShooting && ana.IsInRound && bob.IsInRound && !ana.ShowsText("Top", "Retake!"), "the repeated shot", 10);
		Assert.Equal(score, (string)ana.Score);

		// Bob still denies goals, so the next one causes the second disagreement, which ends the
		// match for both.
		clients.PlayUntil(() => ana.View == ViewID.MainView && bob.View == ViewID.MainView, "the end of the match");
		clients.Until(() => ana.ShowsText("message",
			"Your games were out of sync on two shots, so this match doesn't count. You haven't lost anything."), "the explanation", 5);
		Assert.Equal(coins, (uint)ana.Coins);
	}

	/// <summary>Lets the second player leave after one round.</summary>
	static void LeaveAfterOneKick(IsolatedClients clients)
	{
		dynamic ana = clients[0], bob = clients[1];
		// Both clients must have recorded the kick before Bob leaves, so the match has really
		// begun for each of them.
		clients.PlayUntil(() => ana.Kicks.Count == 1 && bob.Kicks.Count == 1, "the first shot");
		bob.Leave();
		// Only Ana's result is awaited. Callers that need Bob's must wait for it themselves.
		clients.Until(() => ana.HasWon != null, "the result");
	}
}
