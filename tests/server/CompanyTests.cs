using Zt4Proto;

namespace Tests;

/// <summary>Who wants to meet, meets.</summary>
public sealed class CompanyTests : IDisposable
{
	readonly ServerUnderTest server = new();
	readonly ServerClient ana, bob;

	public CompanyTests() => (ana, bob) = (server.Register("Ana"), server.Register("Bob"));

	public void Dispose() => server.Dispose();

	void Play(ServerClient client, uint stadium = 1)
	{
		client.Forget();
		client.Send(new HandleStadiumsMsg { StadiumId = stadium });
		client.Send(new ChallengeMsg());
		server.Step();
	}

	/// <summary>Their match begins, and Bob gives it up after the first shot.</summary>
	void PlayOneMatch()
	{
		Play(ana);
		Play(bob);
		var (shooter, keeper) = ana.Take<StartGameMsg>().HomeType == HomeType.Home ? (ana, bob) : (bob, ana);
		shooter.Send(new PlayerIntroFinishedMsg());
		keeper.Send(new PlayerIntroFinishedMsg());
		server.Step();
		shooter.Send(DuelTests.Shot);
		server.Step();
		bob.Send(new HandleStadiumsMsg { StadiumId = 1 });
		ana.Take<YouWinMsg>();
	}

	string OpponentOf(ServerClient client)
	{
		client.Take<StartGameMsg>();
		return server.Host.World.Matches.Of(client.Id) is { } match ? match.Other(match.Side(client.Id)).Card.Nickname : "nobody";
	}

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
	public void Who_has_played_together_waits_for_the_other_one_and_for_nobody_else()
	{
		PlayOneMatch();
		Play(ana);
		Assert.Equal("Bob", ana.Take<PushPlayerDataMsg>().Data.Nickname);
		Assert.Equal("Ana", bob.Take<ChallengeMsg>().Room);

		var cem = server.Register("Cem");
		Play(cem);
		server.Wait(18);
		Assert.False(ana.Has<StartGameMsg>());
		Play(bob);

		Assert.Equal("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Nobody_waits_for_ever()
	{
		PlayOneMatch();
		Play(ana);
		server.Wait(21.5);
		bob.Take<CancelChallengeMsg>();
		Assert.NotEqual("Bob", OpponentOf(ana));

		PlayOneMatch();
		Play(ana);
		bob.Send(new PveStartGameMsg());
		server.Wait(2);
		Assert.NotEqual("Bob", OpponentOf(ana));
	}

	[Fact]
	public void Nobody_waits_for_a_friends_chest()
	{
		PlayOneMatch();
		PlayOneMatch();
		Play(ana);
		Play(bob);
		Assert.Contains(ana.Unread.OfType<NewEmailMsg>(), static m => m.Email.Extra == "match_reward");
	}

	/// <summary>Whoever has come further meets the other one where both may play.</summary>
	[Fact]
	public void A_new_stadium_does_not_part_them()
	{
		server.Change(ana, static player => (player.Stadium, player.Coins) = (2, 5000));
		PlayOneMatch();
		Play(ana, stadium: 2);
		Play(bob);

		Assert.Equal(1u, ana.Take<HandleStadiumsMsg>().StadiumId);
		Assert.Equal("Bob", OpponentOf(ana));
		Assert.Equal(1u, server.Host.World.Matches.Of(ana.Id)!.Terms.Stadium.Id);
	}

	[Fact]
	public void From_the_fourth_match_of_a_day_on_two_play_for_nothing()
	{
		List<(long Fans, int Coins, int Energy)> after = [];
		for (var match = 0; match < 4; match++)
		{
			PlayOneMatch();
			var player = server.Host.World.Players[ana.Id];
			after.Add((player.Fans, (int)player.Coins, player.Energy));
		}

		Assert.True(after[2].Fans > after[1].Fans && after[2].Coins > after[1].Coins);
		Assert.Equal(after[2], after[3]);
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

	/// <summary>One presses "Play", the other one "Rematch".</summary>
	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void A_wish_for_a_rematch_and_a_search_meet(bool searchesFirst)
	{
		PlayOneMatch();
		if (searchesFirst)
			Play(ana);
		bob.Send(new InviteFightMsg { RoundCount = 1, ResponseUserId = ana.Id });
		server.Step();
		if (!searchesFirst)
			Play(ana);

		ana.Take<StartInviteMatch>();
		Assert.Equal("Bob", OpponentOf(ana));
	}
}
