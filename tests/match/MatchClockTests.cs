using Engine;
using Tests.Net;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

public class MatchClockTests
{
	static FrameManager MatchClock => FrameManager.Instance;

	static void Receive(Google.Protobuf.IMessage message) => Game.Instance.ReciveMessage(message);

	/// <summary>Starts a round in which I have this role.</summary>
	static void StartRound(HeadlessClient game, E_GAME_MODE role, bool robot)
	{
		var (me, opponent) = game.AddPlayers(robot);
		Game.Instance.SetGameMode(role);
		me.SetKeeper(role == E_GAME_MODE.EGM_GOALKEEPING);
		opponent.SetKeeper(!me.IsKeeper);
		Receive(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
	}

	/// <summary>Frames that the clock runs in each of the next logic frames.</summary>
	static string Steps(int count) => string.Join(',', Enumerable.Range(0, count).Select(_ =>
	{
		var before = MatchClock.FrameId;
		MatchClock.OnFixUpdate();
		return MatchClock.FrameId - before;
	}));

	[Theory]
	[InlineData(1, "1,1,1")]
	[InlineData(0.5f, "0,1,0,1")]
	[InlineData(2.5f, "2,3,2,3")]
	[InlineData(0.6f, "1,0,1,0,1")]
	[InlineData(0, "0,0")]
	public void The_speed_gives_whole_frames_and_carries_the_rest(float speed, string steps)
	{
		using var game = new HeadlessClient();
		MatchClock.FrameSpeed = speed;
		Assert.Equal(steps, Steps(steps.Split(',').Length));
	}

	[Fact]
	public void A_command_counts_in_its_frame_and_only_once()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: true);
		Receive(new SyncMovingCmdMsg { FrameId = 3 });
		Receive(new SyncMovingCmdMsg { FrameId = 3 });
		Steps(3);
		Assert.Equal(0, game.Heard(OPCODE_GAME.OpSyncMovingCmd));
		Steps(1);
		Assert.Equal(1, game.Heard(OPCODE_GAME.OpSyncMovingCmd));

		// A robot's command that comes late counts at once, and so does any outside a round.
		Receive(new SyncGKeepingCmdMsg { FrameId = 1 });
		Steps(1);
		MatchClock.Reset();
		Receive(new SyncGKeepingCmdMsg { FrameId = 99 });
		Assert.Equal(2, game.Heard(OPCODE_GAME.OpSyncGkeepingCmd));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_shooters_side_waits_for_the_keepers_reports()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: false);
		Assert.Equal("0,0", Steps(2));

		Receive(new KeeperProgressMsg { FrameId = 4 });
		Assert.Equal("1,1,1,1,0,0", Steps(6));

		// A link that breaks now must not leave the player waiting for ever.
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(OPCODE_GAME.MsgConnectShutdown));
		Steps(1);
		Assert.Equal(1, game.Heard(OPCODE_GAME.MsgConnectShutdown));
		Assert.Equal("1,1", Steps(2));
	}

	[Fact]
	public void The_keepers_result_lets_the_shooters_side_run_on()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: false);
		Receive(new KeeperProgressMsg { FrameId = 1 });
		Steps(10);
		Receive(new KeepingResultMsg { FrameId = 20 });
		Assert.Equal("1,1,1", Steps(3));
	}

	[Theory]
	[InlineData(50)]
	[InlineData(200)]
	public void The_keepers_side_fixes_the_frame_of_a_shot_that_is_late_or_far_ahead(uint frame)
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_GOALKEEPING, robot: false);
		Steps(55);
		Receive(new SyncShootingCmdMsg { FrameId = frame });
		Assert.Equal(56, MatchClock.GetRequestShootFrame());
		Steps(1);
		Assert.Equal(0, game.Heard(OPCODE_GAME.OpSyncShootingCmd));
		Steps(1);
		Assert.Equal(1, game.Heard(OPCODE_GAME.OpSyncShootingCmd));
	}

	[Theory]
	[InlineData(OPCODE_GAME.OpOppcancelgame)]
	[InlineData(OPCODE_GAME.OpOppDisconnected)]
	public void An_opponent_who_leaves_sets_the_clock_free(OPCODE_GAME code)
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: false);
		Assert.Equal("0", Steps(1));
		Receive(code == OPCODE_GAME.OpOppcancelgame ? new OppCancelGame() : new ClientInnerMsg(code));
		Assert.Equal((false, "1"), (MatchClock.InBattle, Steps(1)));
	}

	[Fact]
	public void A_finished_round_can_be_shown_again()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: true);
		Receive(new SyncMovingCmdMsg { FrameId = 5 });
		Receive(new SyncShootingCmdMsg { FrameId = 20 });
		Receive(new SyncGKeepingCmdMsg { FrameId = 30 });
		Steps(40);
		var folder = Stored.Folder;
		MatchClock.DumpBuffer(Path.Combine(folder, "round.bin"));
		Receive(new RoundFinishedMsg { RoundRet = new() });
		Assert.Equal(30u, MatchClock.GetPreRoundMaxFrameId());

		MatchClock.FrameSpeed = 1;
		MatchClock.ReplayPreRoundResult();
		MatchClock.OnFixUpdate();
		Assert.Equal((20u, 0.6f, false), (MatchClock.FrameId, MatchClock.FrameSpeed, MatchClock.FastPlay));
		Assert.Equal((2, 1), (game.Heard(OPCODE_GAME.OpSyncMovingCmd), game.Heard(OPCODE_GAME.OpSyncShootingCmd)));
		Assert.Equal(OPCODE_GAME.MsgRevertWorld, game.Messages.Reverse().Skip(1).First().OpCode());
		Steps(2);
		Assert.Equal(2, game.Heard(OPCODE_GAME.OpSyncShootingCmd));

		Receive(new ClientInnerMsg(OPCODE_GAME.MsgLocalGetGoalResult));
		Assert.Equal((1, 0), (game.Heard(OPCODE_GAME.MsgStopSlowMotionReplay), game.Heard(OPCODE_GAME.MsgLocalGetGoalResult)));

		MatchClock.Reset();
		MatchClock.RevertBufferFromFile(Path.Combine(folder, "round.bin"));
		Assert.Equal(20, MatchClock.GetRequestShootFrame());
	}
}
