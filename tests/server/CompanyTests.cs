using Zt4Proto;

namespace Tests;

/// <summary>Who wants to meet, meets.</summary>
public sealed class CompanyTests : IDisposable
{
	readonly ServerUnderTest server = new();
	readonly ServerClient ana;
	ServerClient bob;

	public CompanyTests() => (ana, bob) = (server.Register("Ana"), server.Register("Bob"));

	public void Dispose() => server.Dispose();

	void Play(ServerClient client, uint stadium = 1, bool again = false)
	{
		client.Forget();
		client.Send(new HandleStadiumsMsg { StadiumId = stadium });
		client.Send(new ChallengeMsg { Room = again ? "the last one" : "" });
		server.Step();
	}

	/// <summary>Time passes, and everybody gives signs of life.</summary>
	void Wait(double seconds)
	{
		for (; seconds > 0; seconds -= 5)
		{
			ana.Send(new HeartBeat());
			bob.Send(new HeartBeat());
			server.Wait(Math.Min(5, seconds));
		}
	}

	/// <summary>Ana meets Bob and wins, or Bob gives up after the first shot, or before it.</summary>
	void PlayOneMatch(int shots = int.MaxValue)
	{
		Play(ana, again: server.Host.World.Matches.Company.Of(ana.Id) != null);
		Play(bob, again: server.Host.World.Matches.Company.Of(bob.Id) != null);
		Assert.Equal("Bob", OpponentOf(ana));
		ana.Send(new PlayerIntroFinishedMsg());
		bob.Send(new PlayerIntroFinishedMsg());
		server.Step();
		for (var shot = 0; shot < shots && !ana.Has<YouWinMsg>(); shot++)
		{
			var (shooter, keeper) = ana.Has<StartShootingMsg>() ? (ana, bob) : (bob, ana);
			ana.Forget();
			bob.Forget();
			shooter.Send(DuelTests.Shot);
			server.Wait(2);
			if (shot + 1 == shots)
				break;
			keeper.Send(new KeepingResultMsg { IsGoal = shooter == ana });
			shooter.Send(new ShootingResultMsg { IsGoal = shooter == ana });
			server.Step();
			ana.Send(new SkipRoundResultAnimation());
			bob.Send(new SkipRoundResultAnimation());
			server.Step();
		}
		if (shots < int.MaxValue)
			GiveUp(bob);
	}

	void GiveUp(ServerClient client)
	{
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
	}

	string OpponentOf(ServerClient client) =>
		server.Host.World.Matches.Of(client.Id) is { } match ? match.Other(match.Side(client.Id)) is { IsRobot: false } person ? person.Card.Nickname : "a robot" : "nobody";

	[Fact]
	public void A_free_person_comes_before_any_robot_however_unlike()
	{
		server.Change(bob, static player => (player.Fans, player.Matches.Played) = (200_000, 900));
		Play(ana);
		server.Wait(3.5);
		Play(bob);

		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Who_wants_to_play_again_meets_that_person_or_nobody()
	{
		PlayOneMatch();
		var cem = server.Register("Cem");
		Play(ana, again: true);
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		Play(cem);
		Wait(50);
		Assert.Equal(("nobody", "a robot"), (OpponentOf(ana), OpponentOf(cem)));
		Play(bob);
		Assert.Equal("Bob", OpponentOf(ana));

		// His game ends, and he starts it again.
		GiveUp(bob);
		Play(ana, again: true);
		bob.Pipe.Dispose();
		Wait(10);
		bob = server.LoginAgain(bob);
		server.Wait(1);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);
		Wait(51);
		Assert.True(ana.Take<ChallengeCanceledMsg>().IsOppOffline);
		bob.Take<CancelChallengeMsg>();
		Assert.Equal("nobody", OpponentOf(ana));

		// He has gone elsewhere.
		bob.Send(new PveStartGameMsg());
		server.Step();
		Play(ana, again: true);
		Assert.True(ana.Take<ChallengeCanceledMsg>().IsOppOffline);
	}

	[Fact]
	public void Who_just_wants_to_play_calls_the_last_one_and_takes_whoever_is_free()
	{
		PlayOneMatch();
		var cem = server.Register("Cem");
		bob.Forget();
		Play(ana);
		bob.Take<ChallengeMsg>();
		server.Wait(7);
		Assert.Equal("nobody", OpponentOf(ana));
		Play(cem);
		Assert.Equal("Cem", OpponentOf(ana));
		bob.Take<CancelChallengeMsg>();
	}

	/// <summary>Tired of waiting, he takes somebody else. Who was called and does not want to hears of it no more.</summary>
	[Fact]
	public void Nobody_has_to_wait_and_nobody_has_to_come()
	{
		PlayOneMatch();
		Play(ana, again: true);
		Play(ana);
		Wait(7);
		Assert.Equal("a robot", OpponentOf(ana));

		GiveUp(ana);
		PlayOneMatch();
		Play(ana, again: true);
		bob.Send(new CancelChallengeMsg());
		Wait(2);
		ana.Take<ChallengeCanceledMsg>();
	}

	/// <summary>His friend comes in the moment in which he has had enough of waiting.</summary>
	[Fact]
	public void Who_changes_his_mind_when_his_match_is_just_there_plays_it()
	{
		PlayOneMatch();
		Play(ana, again: true);
		Play(bob, again: true);
		ana.Send(new ChallengeMsg());
		server.Step();

		Assert.Equal("Bob", OpponentOf(ana));
		Assert.False(ana.Has<YouLoseMsg>());
	}

	[Fact]
	public void Who_was_left_in_the_middle_of_a_match_meets_that_person_only_if_both_want_to()
	{
		PlayOneMatch(shots: 1);
		bob.Forget();
		Play(ana);
		Assert.False(bob.Has<ChallengeMsg>());
		Play(bob);
		Assert.Equal(("nobody", "nobody"), (OpponentOf(ana), OpponentOf(bob)));

		Play(ana, again: true);
		Assert.Equal("nobody", OpponentOf(ana));
		Play(bob, again: true);
		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Who_leaves_before_the_first_ball_meets_nobody_for_a_while_and_longer_each_time()
	{
		var cem = server.Register("Cem");
		foreach (var pause in new[] { 60, 120 })
		{
			PlayOneMatch(shots: 0);
			server.Host.World.Matches.Company.Part(ana.Id);
			Play(cem);
			Play(bob);
			Assert.Equal("nobody", OpponentOf(cem));
			cem.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
			bob.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);

			Wait(pause);
		}
		Play(cem);
		Play(bob);
		Assert.Equal("Bob", OpponentOf(cem));
	}

	/// <summary>Whoever has come further meets the other one where both may play, but no stranger.</summary>
	[Fact]
	public void A_new_stadium_does_not_part_them()
	{
		PlayOneMatch();
		server.Change(ana, static player => (player.Stadium, player.Coins) = (2, 5000));
		Play(ana, stadium: 2);
		var cem = server.Register("Cem");
		Play(cem);
		Assert.Equal("nobody", OpponentOf(ana));
		cem.Ask(new CancelChallengeMsg(), out ChallengeCanceledMsg _);
		Play(bob);

		Assert.Equal(1u, ana.Take<HandleStadiumsMsg>().StadiumId);
		Assert.Equal("Bob", OpponentOf(ana));
		Assert.Equal(1u, server.Host.World.Matches.Of(ana.Id)!.Terms.Stadium.Id);
	}

	[Fact]
	public void Ten_matches_a_day_count_between_the_same_two()
	{
		List<(long Fans, int Coins, int Energy, int Matches)> after = [];
		for (var match = 0; match < 11; match++)
		{
			server.Change(bob, static player => player.Coins = 5000);
			PlayOneMatch();
			var player = server.Host.World.Players[ana.Id];
			after.Add((player.Fans, (int)player.Coins, player.Energy, 10 * player.Level + player.LevelMatches));
		}

		Assert.True(after[9].Fans > after[8].Fans && after[9].Coins > after[8].Coins && after[9].Matches > after[8].Matches);
		Assert.Equal(after[9], after[10]);

		Play(ana);
		Play(bob);
		Assert.Equal(("nobody", "nobody"), (OpponentOf(ana), OpponentOf(bob)));
	}

	[Theory]
	[InlineData(int.MaxValue, 1)]
	[InlineData(1, 0)]
	public void A_match_that_was_given_up_brings_nobody_nearer_to_the_next_level(int shots, int matches)
	{
		PlayOneMatch(shots);
		ana.Take<YouWinMsg>();

		Assert.Equal((1, matches), (server.Host.World.Players[ana.Id].Level, server.Host.World.Players[ana.Id].LevelMatches));
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_rematch_begins_when_both_have_asked_and_costs_no_invitation(bool knows)
	{
		PlayOneMatch();
		var cem = server.Register("Cem");
		cem.Forget();
		bob.Forget();
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		if (knows)
			Assert.Equal(ana.Id, bob.Take<InviteFightMsg>().InviterId);
		Assert.False(ana.Has<StartInviteMatch>() || cem.Has<InviteFightMsg>());
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });

		ana.Take<StartInviteMatch>();
		bob.Take<StartInviteMatch>();
		Assert.Equal(0, server.Host.World.Players[ana.Id].Invites + server.Host.World.Players[bob.Id].Invites);
	}

	/// <summary>Who plays for a prize is not led into a friendly match, nor taken out of his own by somebody who wants one.</summary>
	[Fact]
	public void Nobody_plays_a_friendly_match_unasked()
	{
		PlayOneMatch();
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
		server.Step();
		Play(ana);
		Assert.Equal("nobody", OpponentOf(ana));

		var cem = server.Register("Cem");
		Play(cem);
		Assert.Equal("Cem", OpponentOf(ana));
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
		ana.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = bob.Id });
		server.Step();
		Assert.Equal(("Cem", "nobody"), (OpponentOf(ana), OpponentOf(bob)));
	}
}
