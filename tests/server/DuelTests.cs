/*
 * Plays one match between two clients over a server under test and checks what each side is told.
 * The constructor registers both, lets them challenge from stadium 1 and sorts them into home and
 * away by the HomeType in the first one's StartGameMsg. Begin then opens the first round, in which
 * home shoots and away keeps. After that the tests send what a game would send, move the server on
 * with Step or Wait, and look at what has arrived on the other side.
 */
using Zt4Proto;

namespace Tests;

/// <summary>Matches between two people.</summary>
public sealed class DuelTests : IDisposable
{
	readonly ServerUnderTest server = new();
	readonly ServerClient home, away;

	public DuelTests()
	{
		var (one, other) = (server.Register("Ana"), server.Register("Bob"));
		foreach (var client in new[] { one, other })
		{
			client.Forget();
			client.Send(new HandleStadiumsMsg { StadiumId = 1 });
			client.Send(new ChallengeMsg());
			server.Step();
		}
		(home, away) = one.Take<StartGameMsg>().HomeType == HomeType.Home ? (one, other) : (other, one);
	}

	public void Dispose() => server.Dispose();

	void Begin()
	{
		home.Send(new PlayerIntroFinishedMsg());
		// One finished introduction must not open the round; the server has to hold it back until
		// the second has come.
		Assert.False(home.Has<StartShootingMsg>());
		away.Send(new PlayerIntroFinishedMsg());
		server.Step();
	}

	static SyncShootingCmdMsg Shot => new() { BallParams = new() { Speed = 2, Direction = { 1, 0, 0.2f } }, FrameId = 47 };

	[Fact]
	public void Both_meet_each_other_and_open_the_same_round()
	{
		Assert.Equal(away.Id, home.Take<PushPlayerDataMsg>().Data.Id);
		Begin();

		var (shooting, keeping) = (home.Take<StartShootingMsg>(), away.Take<StartKeepingMsg>());

		Assert.Equal((shooting.ShooterPos, shooting.MyWindDir), (keeping.ShooterPos, keeping.MyWindDir));
	}

	[Fact]
	public void A_shot_goes_to_the_keeper_and_back_and_no_further()
	{
		Begin();
		home.Send(Shot);
		var arrived = away.Take<SyncShootingCmdMsg>();
		// Home sent frame 47, so a 50 that arrives there can only be the keeper's answer and not
		// an echo of its own shot.
		arrived.FrameId = 50;
		away.Send(arrived);

		Assert.Equal(50u, home.Take<SyncShootingCmdMsg>().FrameId);
		Assert.False(away.Has<SyncShootingCmdMsg>());
	}

	[Fact]
	public void The_keepers_word_settles_the_round()
	{
		Begin();
		home.Send(Shot);
		server.Wait(3);
		home.Send(new ShootingResultMsg { IsGoal = true });
		Assert.False(away.Has<RoundFinishedMsg>());

		// The shooter has claimed a goal and the keeper denies it. Home must be shown the keeper's
		// false, and only now does the round finish for both.
		away.Send(new KeepingResultMsg { IsGoal = false });

		Assert.False(home.Take<KeepingResultMsg>().IsGoal);
		Assert.Equal(new() { RoundRet = new() }, home.Take<RoundFinishedMsg>());
		Assert.Equal(new() { RoundRet = new() }, away.Take<RoundFinishedMsg>());
	}

	[Fact]
	public void The_next_round_waits_for_both_and_not_for_ever()
	{
		Begin();
		home.Send(Shot);
		server.Wait(3);
		home.Send(new ShootingResultMsg());
		away.Send(new KeepingResultMsg());
		server.Step();

		home.Send(new SkipRoundResultAnimation());
		Assert.False(home.Has<StartKeepingMsg>());
		// Only home has skipped the animation. The heartbeats keep both sides from falling silent,
		// so the 15 seconds test nothing but the missing skip. Then the roles change: home keeps
		// and away shoots.
		foreach (var client in new[] { home, away })
			client.Send(new HeartBeat());
		server.Wait(15);

		home.Take<StartKeepingMsg>();
		away.Take<StartShootingMsg>();
	}

	[Fact]
	public void Who_stays_gets_his_stake_back_before_the_first_kick_and_the_prize_after_it()
	{
		Begin();
		home.Send(Shot);
		server.Step();

		home.Pipe.Dispose();

		Assert.True(away.Take<YouWinMsg>().WinerFans > 0);
	}

	[Fact]
	public void Who_leaves_before_the_first_kick_gives_no_prize()
	{
		// The start of a match pushes the opponent's data too. Without this, the energy below
		// could be read from such an older message.
		away.Forget();
		home.Pipe.Dispose();

		away.Take<OppCancelGame>();

		Assert.Equal(15u, away.Take<PushPlayerDataMsg>().Data.Energy);
		Assert.False(away.Has<YouWinMsg>());
	}

	[Fact]
	public void Silence_leaves_nobody_hanging()
	{
		Begin();
		home.Send(Shot);
		// Eight times five seconds: for 40 seconds away gives signs of life and home gives none.
		for (var i = 0; i < 8; i++)
		{
			away.Send(new HeartBeat());
			server.Wait(5);
		}

		away.Take<YouWinMsg>();
	}

	[Fact]
	public void A_skill_costs_an_item_and_reaches_the_other_with_its_true_level()
	{
		Begin();
		home.Forget();

		// The claimed level 99 and player 5 must arrive as level 1 and home's own id. The second
		// skill must not arrive at all.
		home.Send(new UseSkillMsg { SkillId = 1, SkillLevel = 99, PlayerId = 5 });
		home.Send(new UseSkillMsg { SkillId = 3, SkillLevel = 1 });

		Assert.Equal(4, home.Take<ReviseSkillInfoMsg>().SkillInfo.OwnedCount);
		var use = away.Take<UseSkillMsg>();
		Assert.Equal((1, 1, (int)home.Id), (use.SkillId, use.SkillLevel, use.PlayerId));
		Assert.False(away.Has<UseSkillMsg>());
	}
}
