using ZT4.Client;

namespace Tests.Match;

public class MultiplayerTests
{
	/// <summary>The server only updates every eighth of a second, so messages between the two clients are delayed.</summary>
	[Fact]
	public void Both_clients_simulate_identical_shots()
	{
		using var people = new IsolatedClients("Ana", "Bob") { FramesPerServerUpdate = 4 };
		dynamic ana = people[0], bob = people[1];
		people.StartMatchInFirstStadium();
		ana.StartLog();
		bob.StartLog();
		people.PlayUntil(() => ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4, "two rounds");

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Assert.Contains(((List<string>)ana.Kicks), kick => kick.EndsWith("True"));
		Assert.Equal((List<string>)ana.ScoreMarks, (List<string>)bob.ScoreMarks);
		Assert.Matches("^[ox][ox.]{2} [ox][ox.]{2}$", ((List<string>)ana.ScoreMarks)[^1]);
		var notes = ((List<string>)ana.ReadLog()).Zip((List<string>)bob.ReadLog()).ToList();
		Assert.True(notes.Count > 1000, $"Only {notes.Count} notes");
		// The log contains several lines for each frame, but only the line with the ball's position has the frame number.
		var frame = "";
		foreach (var (hers, his) in notes)
		{
			if (hers.Contains("ballPos"))
				frame = hers;
			Assert.True(hers == his, $"The clients disagree from here on: {frame}\n  {hers}\n  {his}");
		}
	}

	/// <summary>The shooter must not wait longer than the shot command needs to the keeper's client and back.</summary>
	[Fact]
	public void On_a_slow_connection_the_ball_is_still_kicked_soon_after_the_swipe()
	{
		using var people = new IsolatedClients(60, rounds: 3, static (network, time) => new(network, time, 0.08), "Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		people.PlayUntil(() => ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4, "two rounds");

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Assert.All(((List<double>)ana.KickDelays).Concat((List<double>)bob.KickDelays), wait => Assert.InRange(wait, 0.8, 1.45));
	}

	/// <param name="delay">The delay to the server and the maximum additional random delay, both in seconds</param>
	/// <param name="stalls">How often the connection stalls per minute</param>
	[Theory]
	[InlineData(15, 0.5, 0.3, 30)]
	[InlineData(60, 0.1, 0.5, 60)]
	public void Both_clients_agree_on_all_goals_over_a_bad_connection(float frameRate, double delay, double more, double stalls)
	{
		using var people = new IsolatedClients(frameRate, rounds: 3, (network, time) => new(network, time, delay, more, stalls),
			"Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.PlayMatch();

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Assert.Equal($"{((List<string>)ana.Kicks).Count(static kick => kick.EndsWith("True"))}", $"{((string)ana.Score).Split(':').Sum(int.Parse)}");
	}

	[Fact]
	public void The_kick_animation_stays_in_time_with_the_ball_when_the_frame_rate_drops()
	{
		using var people = new IsolatedClients(60, rounds: 3, static (network, time) => new(network, time, 0.03, 0.1), "Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		people.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		ana.MaxFrameLength = bob.MaxFrameLength = 20;
		people.PlayUntil(() => ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4, "two rounds");

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Assert.InRange(Math.Max((float)ana.KickOvershoot, (float)bob.KickOvershoot), 0, 0.03f);
	}

	[Fact]
	public void Both_clients_agree_on_the_winner_of_a_match()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		for (var match = 0; match < 2; match++)
		{
			people.PlayMatch();
			Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
			Assert.NotEqual((bool)ana.HasWon, (bool)bob.HasWon);
			Assert.Equal((string)ana.Score, string.Join(':', ((string)bob.Score).Split(':').Reverse()));
		}
		Nothing.In((List<string>)ana.Errors);
		Nothing.In((List<string>)bob.Errors);
	}

	[Fact]
	public void A_player_wins_when_the_opponent_stays_disconnected()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		LeaveAfterOneKick(people);
		Assert.True((bool)ana.HasWon);
		people.Until(() => ana.ShowsMessage("Bob lost the connection"), "the message that Bob was disconnected", 3);
		Assert.False((bool)ana.ShowsConnectionWarning);
		people.Until(() => ana.IsHome(), "the hub");

		bob.LoseConnection();
		people.Until(() => bob.HasWon == false && bob.ShowsMessage("You were away too long."), "Bob's defeat and its reason", 15);
	}

	[Fact]
	public void A_match_continues_after_a_player_reconnects()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		people.PlayUntil(() => ana.Kicks.Count == 2 && bob.Kicks.Count == 2, "two shots");
		people.Until(() => !ana.IsInRound && !bob.IsInRound, "the end of the second round");
		people.Until(() => ana.IsInRound && bob.IsInRound, "the third round");
		var score = (string)ana.Score;
		Assert.False((bool)ana.ShowsConnectionWarning);
		bob.LoseConnection();
		people.Until(() => !bob.IsInRound, "Bob's round to close");
		// Players press Escape when the match stops, because they expect the pause menu. The game must still reconnect.
		bob.Press("Escape");
		people.Until(() => ana.ShowsConnectionWarning, "the connection warning", 2);
		people.Until(() =>
		{
			Assert.NotEqual(ViewID.MainView, (string)bob.View);
			return bob.IsInRound;
		}, "the return to the match", 15);
		Assert.Equal(score, (string)ana.Score);
		Assert.Equal(score, string.Join(':', ((string)bob.Score).Split(':').Reverse()));
		Assert.True((bool)bob.ShowsScore);
		people.Until(() => !ana.ShowsConnectionWarning, "the connection warning to disappear", 2);

		people.PlayUntil(() => ana.HasWon != null && bob.HasWon != null, "the result");
		Assert.NotEqual((bool)ana.HasWon, (bool)bob.HasWon);
		Assert.Equal(((List<string>)ana.Kicks)[2..], ((List<string>)bob.Kicks)[2..]);
	}

	[Fact]
	public void A_player_can_still_join_the_match_after_a_disconnect_during_matchmaking()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.Until(() => ana.IsHome() & bob.IsHome(), "both players in the hub");
		bob.LookForOpponent();
		people.WaitOneSecond();
		bob.IsFrozen = true;
		ana.LookForOpponent();
		people.Until(() => ana.Shows("VS"), "the match");
		bob.IsFrozen = false;
		bob.LoseConnection();
		people.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		Assert.True((bool)bob.SeesOpponent);
	}

	[Fact]
	public void Players_keep_their_attributes_when_they_restart_the_game_during_a_match()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		people.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		var before = bob.MaxBallSpeeds;
		bob.Restart();
		people.Until(() => bob.IsInRound, "the return to the match", 15);

		Assert.Equal(before, bob.MaxBallSpeeds);
	}

	[Fact]
	public void The_match_menu_does_not_pause_a_match_between_two_players()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		people.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		ana.SwitchToAnotherWindow();
		people.WaitOneSecond();
		Assert.False((bool)ana.CanTap("GiveUpButton"));
		ana.Press("Escape");
		bob.Press("Escape");
		people.Until(() => ana.CanTap("GiveUpButton") && bob.CanTap("GiveUpButton"), "the menu", 5);
		people.Until(() => ana.Kicks.Count == 1 && bob.Kicks.Count == 1, "the automatic shot", 25);
	}

	/// <summary>At two seconds per frame, a round takes a minute without any swipe.</summary>
	[Fact]
	public void A_player_with_a_very_low_frame_rate_stays_in_the_match()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		people.Until(() => ana.IsInRound && bob.IsInRound, "the first round");
		bob.SecondsPerFrame = 2;
		people.Until(() => ana.Kicks.Count == 2, "one shot by each player", 180);
	}

	[Fact]
	public void Raising_the_stake_during_a_match_doubles_the_winners_prize()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		uint before = ana.Coins;
		people.Until(() => ana.CanTap("RaiseBtn"), "the first round");
		Assert.Equal(200, (int)ana.Pot);
		ana.Tap("RaiseBtn");
		people.Until(() => bob.CanTap("FlashButton"), "the request to raise the stake");
		bob.Tap("FlashButton");
		people.Until(() => bob.CanTap("confirmBtn"), "the confirmation window");
		bob.Tap("confirmBtn");
		people.Until(() => ana.Pot == 400 && bob.Pot == 400, "the raised stake", 5);

		bob.LoseConnection();
		people.Until(() => !bob.IsInRound, "Bob's round to close");
		people.Until(() => bob.IsInRound, "the return to the match", 15);
		Assert.Equal(400, (int)bob.Pot);

		LeaveAfterOneKick(people);
		people.Until(() => ana.IsHome(), "the hub");
		Assert.Equal(before + 300 + 100, (uint)ana.Coins);
	}

	/// <summary>The opponent wants to see the next shot before deciding.</summary>
	[Fact]
	public void An_unanswered_offer_to_raise_the_stake_expires_with_the_next_shot()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		people.Until(() => ana.CanTap("RaiseBtn"), "the first round");
		ana.Tap("RaiseBtn");
		people.Until(() => bob.CanTap("FlashButton"), "the request to raise the stake");
		bob.Tap("FlashButton");
		people.Until(() => bob.CanTap("confirmBtn"), "the confirmation window");
		people.PlayUntil(() => ana.Kicks.Count > 0, "the first shot");
		Assert.False(bob.CanTap("confirmBtn") || bob.CanTap("FlashButton"));
		Assert.Equal((200, 200), ((int)ana.Pot, (int)bob.Pot));

		people.Until(() => ana.CanTap("RaiseBtn") && bob.CanTap("RaiseBtn"), "the button to raise the stake", 20);
		bob.Tap("RaiseBtn");
		people.Until(() => ana.CanTap("FlashButton"), "Bob's request to raise the stake");
	}

	[Fact]
	public void The_stake_cannot_be_raised_in_a_match_without_rewards()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.PlayMatch();
		people.Until(() => ana.CanTap("AgainButton") && bob.CanTap("AgainButton"), "both result screens");
		people.RemoveRewards();
		ana.Tap("AgainButton");
		bob.Tap("AgainButton");
		people.Until(() => ana.Shows("Honour"), "the note that there is no reward", 20);
		ana.Picture("honour");
		people.Until(() => ana.IsInRound && bob.IsInRound, "their second match");

		Assert.False(ana.CanTap("RaiseBtn") || bob.CanTap("RaiseBtn"));
	}

	/// <summary>Friends must stay matched in the hub and after "Play again", even if one of them is slower or reaches a new level.</summary>
	[Fact]
	public void Friends_who_search_for_another_match_are_matched_with_each_other_again()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.PlayMatch();
		people.Until(() => ana.CanTap("AgainButton") && bob.CanTap("AgainButton"), "both result screens");
		ana.Tap("AgainButton");
		people.Until(() => bob.ShowsText("Opponent", "Ana wants to play again!"), "Ana's request on Bob's result screen");
		people.Until(() => ana.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Bob… "), "Bob's name on Ana's screen", 5);
		for (var frame = 0; frame < 300; frame++)
			people.Frame();
		bob.Tap("AgainButton");
		people.Until(() => !bob.TryCloseResult() && ana.IsInRound && bob.IsInRound, "their second match");

		Assert.Equal(("Bob", "Ana"), ((string)ana.Opponent, (string)bob.Opponent));
		people.PlayUntil(() => ana.CanTap("AgainButton") && bob.CanTap("AgainButton"), "the result, with a new level");
		ana.Tap("AgainButton");
		people.Until(() => ana.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Bob… "), "the search for a third match", 5);

		// A search from the hub must find the friend, too.
		ana.Tap("ChallengeBackButton");
		Assert.False(ana.CanTap("ElseButton"), "Ana is returning to the hub, so no new match may start.");
		people.Until(() => ana.IsHome() & bob.IsHome(), "both players in the hub");
		ana.LookForOpponent();
		people.Until(() => ana.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Bob… ") && ana.CanTap("ElseButton") && bob.CanTap("JoinButton"),
			"the search for Bob and the invitation in his hub", 5);
		bob.LookForOpponent();
		people.Until(() => ana.IsInRound && bob.IsInRound, "their third match");
		Assert.Equal("Bob", (string)ana.Opponent);
	}

	/// <summary>Without energy, this player has no other button for starting a match.</summary>
	[Fact]
	public void A_player_without_energy_still_sees_a_friends_invitation()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.Until(() => ana.IsHome() & bob.IsHome(), "both players in the hub");
		people.LimitToOneMatch("Bob");
		people.PlayMatch();
		people.Until(() => ana.CanTap("AgainButton") && bob.View == ViewID.ResultView && !bob.CanTap("AgainButton"), "both result screens");
		ana.Tap("AgainButton");
		people.Until(() => bob.View == ViewID.ResultView && bob.CanTap("JoinButton"), "Ana's invitation on Bob's result screen", 10);
		bob.Picture("call-without-energy");
	}

	/// <summary>Bob waits until Ana's match has ended. Ana then sees his invitation immediately.</summary>
	[Fact]
	public void Matchmaking_waits_for_a_friend_who_is_in_another_match()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.MakeFriends();
		ana.LookForOpponent();
		people.Until(() => ana.CanTap("ElseButton"), "Ana's search for Bob", 10);
		ana.Tap("ElseButton");
		people.Until(() => ana.IsInRound, "Ana's match against another opponent", 60);
		bob.LookForOpponent();
		people.Until(() => bob.ShowsText("HomeOrVisitText", "Ana is still playing…"), "the note that Ana is playing", 5);
		for (var second = 0; second < 35; second++)
			people.WaitOneSecond();
		Assert.False(bob.ShowsConnectionWarning || !bob.CanTap("ElseButton") || !bob.CanTap("ChallengeBackButton"));

		people.PlayUntil(() => ana.View == ViewID.ResultView, "the end of Ana's match");
		people.Until(() => ana.CanTap("JoinButton") && bob.ShowsTextWithNumber("HomeOrVisitText", "Waiting for Ana… "), "Bob's invitation", 2);
		ana.Tap("JoinButton");
		people.Until(() => ana.IsInRound && bob.IsInRound, "their match");
	}

	[Fact]
	public void A_player_waiting_for_a_friend_who_is_playing_in_career_mode_can_choose_another_opponent()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.MakeFriends();
		bob.EnterCareer();
		people.WaitOneSecond();
		ana.LookForOpponent();
		people.Until(() => ana.ShowsText("HomeOrVisitText", "Bob is playing career mode…"), "the note that Bob is in the career", 5);
		ana.Picture("friend-in-career");
		people.Until(() => ana.CanTap("ElseButton"), "the button for another opponent", 15);
		ana.Tap("ElseButton");
		people.Until(() => ana.IsInRound, "a match against another opponent", 60);
	}

	/// <summary>
	/// With a slow connection, Bob's refusal arrives after Ana has asked for another opponent. If the refusal returned her to the hub, the
	/// server would continue the search and charge her for a match that she never sees.
	/// </summary>
	[Fact]
	public void Choosing_another_opponent_works_even_if_a_friend_declines_the_rematch_at_the_same_moment()
	{
		using var people = new IsolatedClients("Ana", "Bob") { FramesPerServerUpdate = 6 };
		dynamic ana = people[0], bob = people[1];
		people.PlayMatch();
		people.Until(() => !bob.TryCloseResult() && bob.IsHome() && ana.CanTap("AgainButton"), "Bob's hub and Ana's result screen");
		ana.Tap("AgainButton");
		people.Until(() => ana.CanTap("ElseButton") && bob.CanTap("LaterButton"), "Ana's invitation", 10);
		people.WaitOneSecond();
		bob.Tap("LaterButton");
		ana.Tap("ElseButton");
		people.Until(() => ana.IsInRound, "a match against another opponent");
	}

	/// <summary>Bob's game freezes while the match is loading. After a while, Ana gets a button to leave.</summary>
	[Fact]
	public void Leaving_a_match_that_never_starts_refunds_the_entry_fee()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.Until(() => ana.IsHome() & bob.IsHome(), "both players in the hub");
		uint before = ana.Coins;
		people.StartMatch();
		people.Until(() => ana.View == "GameCore/MatchView" && bob.View == "GameCore/MatchView" && ana.Coins < before, "the match");
		bob.IsFrozen = true;
		people.Until(() => ana.CanTap("LeaveButton"), "the button to leave", 40);
		ana.Picture("late-opponent");
		ana.Press("Escape");
		people.Until(() => ana.CanTap("alertBtn") && ana.ShowsText("message", "Bob lost the connection"), "the reason for returning to the hub", 5);
		ana.Tap("alertBtn");
		people.Until(() => ana.IsHome(), "the hub", 5);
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
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.Until(() => ana.IsHome() & bob.IsHome(), "both players in the hub");
		if (areFriends)
			people.MakeFriends();
		ana.Tap("ChatButton");
		people.WaitOneSecond();
		ana.Tap("Vs");
		ana.Tap("SureButton");
		people.WaitOneSecond();
		ana.Press("Escape");
		people.Until(() => ana.IsHome() && bob.CanTap("CallButton"), "Ana's hub and the challenge in Bob's");
		ana.LookForOpponent();
		people.WaitOneSecond();
		bob.Tap("CallButton");
		people.Until(() => ana.IsInRound && bob.IsInRound, "their match", 20);
		Assert.Equal("Bob", (string)ana.Opponent);
	}

	[Fact]
	public void A_rematch_starts_when_both_friends_have_asked_for_it()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartFriendlyMatch();
		people.PlayUntil(() => ana.CanTap("RematchButton") && bob.CanTap("RematchButton"), "the end of the match");
		bob.Tap("RematchButton");
		people.Until(() => ana.ShowsText("Desc", "Bob wants to play again!") && bob.ShowsTextWithNumber("Desc", "Waiting for Ana… "),
			"Bob's request on both result screens", 5);
		people.WaitOneSecond();
		Assert.False(ana.CanTap("JoinButton"), "The result screen already shows the request.");
		ana.Tap("RematchButton");
		people.Until(() => ana.IsInRound && bob.IsInRound, "the rematch");
		Assert.False(ana.IsCelebrationOver || bob.IsCelebrationOver, "The second match must show its own fireworks.");
		people.PlayUntil(() => ana.CanTap("RematchButton") && bob.CanTap("RematchButton"), "the end of the rematch");

		// Ana has returned to the hub and declines another rematch.
		bob.Tap("RematchButton");
		ana.Tap("LeaveButton");
		people.Until(() => ana.CanTap("LaterButton"), "Bob's invitation", 10);
		people.WaitOneSecond();
		ana.Tap("LaterButton");
		people.Until(() => bob.ShowsText("Desc", "Ana isn't coming."), "Ana's refusal", 5);
	}

	[Fact]
	public void A_rematch_request_goes_to_the_opponent_even_if_the_player_has_also_posted_a_challenge()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartFriendlyMatch(() =>
		{
			people.WaitOneSecond();
			people.PostChallenge(bob);
			people.WaitOneSecond();
			bob.Press("Escape");
		});
		people.PlayUntil(() => ana.CanTap("RematchButton") && bob.CanTap("RematchButton"), "the end of the match");
		bob.Tap("RematchButton");
		people.Until(() => ana.ShowsText("Desc", "Bob wants to play again!"), "Bob's request on Ana's result screen", 5);
	}

	[Fact]
	public void Starting_a_friendly_match_ends_a_running_practice_match()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartFriendlyMatch(() =>
		{
			people.WaitOneSecond();
			ana.Tap("EixtButton");
			ana.StartPractice();
			people.Until(() => ana.View == ViewID.StadiumsView, "the stadium selection for a practice match", 5);
		}, hesitates: 18);
		people.PlayUntil(() => ana.Kicks.Count == 2 && bob.Kicks.Count == 2, "one shot by each player");
		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Assert.Equal((string)ana.Stadium, (string)bob.Stadium);
		bob.Leave();
		people.Until(() => ana.CanTap("LeaveButton"), "the end of the match", 20);
		Nothing.In((List<string>)ana.Errors);
	}

	/// <summary>Bob dives for each shot, so a save is plausible and the server can't know who is right.</summary>
	[Fact]
	public void A_match_is_cancelled_when_the_clients_disagree_about_a_goal_for_the_second_time()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		people.StartMatch();
		uint coins = ana.Coins;
		bob.DeniesGoals = true;
		people.PlayUntil(() => ana.ShowsText("Top", "Retake!") && bob.ShowsText("Top", "Retake!"), "a goal that Bob denies");
		var score = (string)ana.Score;
		people.Until(() => ana.IsShooting && ana.IsInRound && bob.IsInRound && !ana.ShowsText("Top", "Retake!"), "the repeated shot", 10);
		Assert.Equal(score, (string)ana.Score);

		people.PlayUntil(() => ana.View == ViewID.MainView && bob.View == ViewID.MainView, "the end of the match");
		people.Until(() => ana.ShowsText("message",
			"Your games were out of sync on two shots, so this match doesn't count. You haven't lost anything."), "the explanation", 5);
		Assert.Equal(coins, (uint)ana.Coins);
	}

	/// <summary>Lets the second player leave after one round.</summary>
	static void LeaveAfterOneKick(IsolatedClients people)
	{
		dynamic ana = people[0], bob = people[1];
		people.PlayUntil(() => ana.Kicks.Count == 1 && bob.Kicks.Count == 1, "the first shot");
		bob.Leave();
		people.Until(() => ana.HasWon != null, "the result");
	}
}
