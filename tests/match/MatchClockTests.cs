/*
 * Checks how far the match clock advances in each logic frame and when it runs the match commands
 * that are scheduled for a frame. StartRound sets the roles and opens a round in a headless
 * client, Receive hands messages straight to the game, and RunFramesAndListSteps ticks the clock
 * and reports its steps. A command for frame N runs in the tick that starts at N, so it takes one
 * tick more than the frame number suggests. A shooter's clock waits for a human keeper's progress,
 * but not for a robot.
 */
using Engine;
using Tests.Net;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

public class MatchClockTests
{
	static FrameManager MatchClock => FrameManager.Instance;

	static void Receive(Google.Protobuf.IMessage message) => Game.Instance.ReciveMessage(message);

	/// <summary>Starts a round in which the local player has the given role.</summary>
	static void StartRound(HeadlessClient game, E_GAME_MODE role, bool robot)
	{
		// The roles must be set before the message that opens the fight view. The opponent gets
		// the opposite role, so there is one shooter and one keeper.
		var (me, opponent) = game.AddPlayers(robot);
		Game.Instance.SetGameMode(role);
		me.SetKeeper(role == E_GAME_MODE.EGM_GOALKEEPING);
		opponent.SetKeeper(!me.IsKeeper);
		Receive(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
	}

	/// <summary>Runs some logic frames. Returns by how many frames the match clock advances in each of them.</summary>
	static string RunFramesAndListSteps(int count) => string.Join(',', Enumerable.Range(0, count).Select(_ =>
	{
		// The query is lazy, so string.Join is what runs the frames, one after the other.
		var before = MatchClock.FrameId;
		MatchClock.OnFixUpdate();
		return MatchClock.FrameId - before;
	}));

	/// <summary>
	/// The clock moves by whole frames and carries the rounding error over. At speed 0.6, the exact
	/// totals 0.6, 1.2, 1.8, 2.4 and 3.0 are rounded to 1, 1, 2, 2 and 3, which gives the steps
	/// 1,0,1,0,1.
	/// </summary>
	[Theory]
	[InlineData(1, "1,1,1")]
	[InlineData(0.5f, "0,1,0,1")]
	[InlineData(2.5f, "2,3,2,3")]
	[InlineData(0.6f, "1,0,1,0,1")]
	[InlineData(0, "0,0")]
	public void Rounding_to_whole_frames_does_not_change_the_average_match_speed(float speed, string steps)
	{
		using var game = new HeadlessClient();
		MatchClock.FrameSpeed = speed;
		Assert.Equal(steps, RunFramesAndListSteps(steps.Split(',').Length));
	}

	[Fact]
	public void A_match_command_that_arrives_twice_takes_effect_only_once()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: true);
		Receive(new SyncMovingCmdMsg { FrameId = 3 });
		Receive(new SyncMovingCmdMsg { FrameId = 3 });
		// Three ticks bring the clock to frame 3, but the commands for this frame are only due in
		// the fourth tick.
		RunFramesAndListSteps(3);
		Assert.Equal(0, game.CountReceived(OPCODE_GAME.OpSyncMovingCmd));
		RunFramesAndListSteps(1);
		Assert.Equal(1, game.CountReceived(OPCODE_GAME.OpSyncMovingCmd));

		// In a match against a robot, match commands for a past frame run in the next frame. Outside a round, match commands run immediately.
		Receive(new SyncGKeepingCmdMsg { FrameId = 1 });
		RunFramesAndListSteps(1);
		MatchClock.Reset();
		Receive(new SyncGKeepingCmdMsg { FrameId = 99 });
		Assert.Equal(2, game.CountReceived(OPCODE_GAME.OpSyncGkeepingCmd));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_shooters_match_clock_never_runs_ahead_of_the_keepers_match_clock()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: false);
		Assert.Equal("0,0", RunFramesAndListSteps(2));

		// The keeper has reached frame 4, so the clock may take four steps and must then wait
		// again.
		Receive(new KeeperProgressMsg { FrameId = 4 });
		Assert.Equal("1,1,1,1,0,0", RunFramesAndListSteps(6));

		// If the connection is lost while the match clock is waiting for the keeper, the clock must continue.
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(OPCODE_GAME.MsgConnectShutdown));
		// The dispatched message is only handled during this tick, so the steps are checked after
		// it.
		RunFramesAndListSteps(1);
		Assert.Equal(1, game.CountReceived(OPCODE_GAME.MsgConnectShutdown));
		Assert.Equal("1,1", RunFramesAndListSteps(2));
	}

	[Fact]
	public void The_shooters_paused_match_clock_resumes_when_the_result_of_the_shot_arrives()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: false);
		Receive(new KeeperProgressMsg { FrameId = 1 });
		// Ten ticks are more than the single step allowed, so the clock is already waiting at
		// frame 1 when the result arrives.
		RunFramesAndListSteps(10);
		Receive(new KeepingResultMsg { FrameId = 20 });
		Assert.Equal("1,1,1", RunFramesAndListSteps(3));
	}

	[Theory]
	[InlineData(50)]
	[InlineData(200)]
	public void A_shot_scheduled_in_the_past_or_far_in_the_future_is_executed_as_soon_as_possible(uint frame)
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_GOALKEEPING, robot: false);
		// The clock is now at 55, so frame 50 has passed and frame 200 is 145 frames away. Both
		// shots are moved to frame 56, which is reached in the next tick and executed in the one
		// after.
		RunFramesAndListSteps(55);
		Receive(new SyncShootingCmdMsg { FrameId = frame });
		Assert.Equal(56, MatchClock.GetRequestShootFrame());
		RunFramesAndListSteps(1);
		Assert.Equal(0, game.CountReceived(OPCODE_GAME.OpSyncShootingCmd));
		RunFramesAndListSteps(1);
		Assert.Equal(1, game.CountReceived(OPCODE_GAME.OpSyncShootingCmd));
	}

	[Theory]
	[InlineData(OPCODE_GAME.OpOppcancelgame)]
	[InlineData(OPCODE_GAME.OpOppDisconnected)]
	public void The_match_clock_continues_when_the_opponent_leaves(OPCODE_GAME code)
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: false);
		Assert.Equal("0", RunFramesAndListSteps(1));
		Receive(code == OPCODE_GAME.OpOppcancelgame ? new OppCancelGame() : new ClientInnerMsg(code));
		// Tuple elements are evaluated from left to right, so InBattle is already false before the
		// clock moves.
		Assert.Equal((false, "1"), (MatchClock.InBattle, RunFramesAndListSteps(1)));
	}

	[Fact]
	public void A_replay_repeats_the_match_commands_of_the_last_round()
	{
		using var game = new HeadlessClient();
		StartRound(game, E_GAME_MODE.EGM_SHOOTING, robot: true);
		Receive(new SyncMovingCmdMsg { FrameId = 5 });
		Receive(new SyncShootingCmdMsg { FrameId = 20 });
		Receive(new SyncGKeepingCmdMsg { FrameId = 30 });
		RunFramesAndListSteps(40);
		var folder = SavedSettings.Folder;
		MatchClock.DumpBuffer(Path.Combine(folder, "round.bin"));
		Receive(new RoundFinishedMsg { RoundRet = new() });
		Assert.Equal(30u, MatchClock.GetPreRoundMaxFrameId());

		// Speed 1 makes sure that the 0.6 below was set by the replay.
		MatchClock.FrameSpeed = 1;
		MatchClock.ReplayPreRoundResult();
		MatchClock.OnFixUpdate();
		Assert.Equal((20u, 0.6f, false), (MatchClock.FrameId, MatchClock.FrameSpeed, MatchClock.FastPlay));
		// The first tick jumps to the shot's frame, 20. The movement of frame 5 has run again on
		// the way, but the shot has not, so its count is still the one from the round.
		Assert.Equal((2, 1), (game.CountReceived(OPCODE_GAME.OpSyncMovingCmd), game.CountReceived(OPCODE_GAME.OpSyncShootingCmd)));
		Assert.Equal(OPCODE_GAME.MsgRevertWorld, game.Messages.Reverse().Skip(1).First().OpCode());
		RunFramesAndListSteps(2);
		Assert.Equal(2, game.CountReceived(OPCODE_GAME.OpSyncShootingCmd));

		// During a replay, a goal result stops the slow motion and is not passed on as a new
		// result.
		Receive(new ClientInnerMsg(OPCODE_GAME.MsgLocalGetGoalResult));
		Assert.Equal((1, 0), (game.CountReceived(OPCODE_GAME.MsgStopSlowMotionReplay),
			game.CountReceived(OPCODE_GAME.MsgLocalGetGoalResult)));

		MatchClock.Reset();
		MatchClock.RevertBufferFromFile(Path.Combine(folder, "round.bin"));
		Assert.Equal(20, MatchClock.GetRequestShootFrame());
	}
}
