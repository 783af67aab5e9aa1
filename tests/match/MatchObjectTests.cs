/*
 * Checks how the central game object reacts to single messages and which messages it sends,
 * buffers or blocks. Each test creates a headless client, sets only the state that it needs,
 * passes messages directly to the game and reads the result from the global instances. Tests of
 * outgoing messages also open a listener on the simulated network, because the game needs a
 * connection to send anything to.
 */
using Google.Protobuf;
using Tests.Net;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

public class MatchObjectTests
{
	/// <summary>
	/// Spot 3 is the penalty spot and the fallback. Spot 5 is only used if other spots are enabled
	/// and the player is not practising, and a request for spot 0 leads to spot 3 even then.
	/// </summary>
	[Theory]
	[InlineData(5, true, false, 5)]
	[InlineData(5, false, false, 3)]
	[InlineData(5, true, true, 3)]
	[InlineData(0, true, false, 3)]
	public void Shots_start_from_the_penalty_spot_unless_other_spots_are_enabled(int requestedSpot, bool allowsAnySpot,
		bool isPractice, int expectedSpot)
	{
		using var game = new HeadlessClient();
		GameConfigurations.Instance.SetMyConfig("ArbitrarilyBall", allowsAnySpot);
		Game.Instance.TutorialState = isPractice ? TutorialState.Practice : TutorialState.None;
		// Use career mode, because its rounds don't open the match views, which this test doesn't need.
		Game.Instance.Enter(GAME_TYPE.GAME_PVE);
		Game.Instance.ReciveMessage(new StartShootingMsg { ShooterPos = requestedSpot });
		Assert.Equal((expectedSpot, E_GAME_MODE.EGM_SHOOTING), (Game.Instance.BallPosIndex, Game.Instance.GameMode));
	}

	/// <summary>
	/// The message lists the results by player and not by side, so the local player's id decides
	/// which score is whose. Player 7 has one goal and player 8 has two, and after two finished
	/// rounds the third one is next.
	/// </summary>
	[Theory]
	[InlineData(7, 1, 2)]
	[InlineData(8, 2, 1)]
	public void Restoring_an_interrupted_match_also_restores_the_score(uint myId, uint myScore, uint opponentScore)
	{
		using var game = new HeadlessClient();
		// The profile must be set before the message arrives, because its id is compared with
		// those in the message.
		DataCenter.Instance.SetMyProfile(new() { BasicData = new() { Id = myId } });
		Game.Instance.ReciveMessage(new FightStateMsg
		{
			PLayer1Id = 7, Player1RoundResults = { true, false },
			Player2ID = 8, Player2RoundResults = { true, true },
		});
		Assert.Equal((myScore, opponentScore, 3), (Game.Instance.MyScore, Game.Instance.OppScore, Game.Instance.CurrentRound()));
	}

	[Fact]
	public void Shots_are_delayed_to_allow_for_network_latency_but_the_keeper_moves_immediately()
	{
		using var game = new HeadlessClient();
		game.AddPlayers(robot: false);
		using var listener = game.Network.Listen("", 0);
		Connection.Instance.ConnectGameServer("127.0.0.1", listener.Port);
		game.Until(() => Connection.Instance.IsConnected);
		ProfilerManager.Instance.HaveGetMyProfile = true;
		Game.Instance.SetGameMode(E_GAME_MODE.EGM_GOALKEEPING);
		Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
		game.Until(() => FrameManager.Instance.FrameId == 40);

		SyncMovingCmdMsg step = new();
		SyncShootingCmdMsg shot = new();
		Game.Instance.SendExternalMsg(step);
		Game.Instance.SendExternalMsg(shot);
		// Sending writes the frame into the message itself. At frame 40, the step is scheduled for
		// the next frame, 41, and the shot for six frames later, 47.
		Assert.Equal((41u, 47u), (step.FrameId, shot.FrameId));
		// The keeper's own step is buffered locally at once, without waiting for a server, while
		// the shot is not buffered.
		Assert.True(FrameManager.Instance.HaveBufferMsg(OPCODE_GAME.OpSyncMovingCmd));
		Assert.False(FrameManager.Instance.HaveBufferMsg(OPCODE_GAME.OpSyncShootingCmd));
	}

	/// <summary>
	/// Only a quick match is played online, so only there do the challenge's cancellation and the
	/// emoji reach the server. Requests for the profile, stadiums and letters are sent in each
	/// mode.
	/// </summary>
	[Theory]
	[InlineData(GAME_TYPE.GAME_QUICK_START, "Profile Stadiums Cancel Emoji Letter")]
	[InlineData(GAME_TYPE.GAME_SINGLE_PLAY, "Profile Stadiums Letter")]
	[InlineData(GAME_TYPE.GAME_GUID, "Profile Stadiums Letter")]
	[InlineData(GAME_TYPE.GAME_PVE, "Profile Stadiums Letter")]
	public void An_offline_match_does_not_send_match_messages_to_the_server(GAME_TYPE type, string expected)
	{
		using var game = new HeadlessClient();
		game.AddPlayers(robot: false);
		using var listener = game.Network.Listen("", 0);
		Connection.Instance.ConnectGameServer("127.0.0.1", listener.Port);
		game.Until(() => Connection.Instance.IsConnected);
		using var server = listener.Accept()!;
		Game.Instance.Enter(type);

		Game.Instance.SendExternalMsg(new LoadStadiumsMsg());
		Game.Instance.SendExternalMsg(new LoadProfileMsg());
		Game.Instance.SendExternalMsg(new CancelChallengeMsg());
		Game.Instance.SendExternalMsg(new EmojiMsg());
		ProfilerManager.Instance.HaveGetMyProfile = true;
		Game.Instance.SendExternalMsg(new ReadEmailMsg());
		// The messages need frames to be transmitted before the server's end can read them.
		game.Frames(2);

		var bytes = new byte[1000];
		// The decoder takes the range of unread bytes by reference, from head to end.
		var (head, end) = (0, server.Read(bytes));
		Assert.Equal(expected, string.Join(' ', Coder.DecodeMessage(bytes, ref head, ref end).Select(static m => m switch
		{
			LoadProfileMsg => "Profile",
			LoadStadiumsMsg => "Stadiums",
			CancelChallengeMsg => "Cancel",
			EmojiMsg => "Emoji",
			ReadEmailMsg => "Letter",
			_ => m.GetType().Name,
		})));
	}

	[Fact]
	public void All_messages_that_belong_to_online_matches_are_blocked_during_offline_matches()
	{
		// Finds the message types through the server's handlers instead of a fixed list, so a new
		// handler is covered automatically. For a class derived from MatchHandler<T> or
		// MatchCommand<T>, an empty message of type T is created.
		var matchMessages = typeof(Server.ServerHost).Assembly.GetTypes()
			.Where(static t => !t.IsAbstract && t.BaseType is { IsGenericType: true } b
				&& (b.GetGenericTypeDefinition() == typeof(Server.MatchHandler<>) || b.GetGenericTypeDefinition() == typeof(Server.MatchCommand<>)))
			.Select(static t => (IMessage)Activator.CreateInstance(t.BaseType!.GetGenericArguments()[0])!).ToList();
		// Without this check, the test would also pass if the search found no handlers at all.
		Assert.NotEmpty(matchMessages);
		Assert.DoesNotContain(matchMessages, static m => !m.BelongsToMatch());
	}

	[Fact]
	public void A_failed_account_switch_keeps_the_current_account()
	{
		using var game = new HeadlessClient();
		Archive.SetRegisteredFlag("a");
		// A failed switch carries no new token, so the device id must remain "a". Only the
		// successful one replaces it by "b".
		Game.Instance.ReciveMessage(new SwitchAccount { Sucess = false });
		Assert.Equal("a", Tool.GetDeviceID());
		Game.Instance.ReciveMessage(new SwitchAccount { Sucess = true, DeviceToken = "b" });
		Assert.Equal("b", Tool.GetDeviceID());
	}
}
