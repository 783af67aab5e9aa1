/*
 * Drives a complete server through in-memory pipes with malformed, excessive or failing input,
 * then checks that it answers, refuses or disconnects and keeps its data. xUnit creates a new
 * instance for each test case, so each case has its own server and data folder. The server runs
 * only inside calls such as Step, Wait or the receiving methods of ServerClient, so messages
 * written before such a call are handled together. MessageCodes and Frame build raw frames for the
 * tests that bypass ServerClient.Send.
 */
using Base;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>Tests how the server handles invalid data, attacks and full disks.</summary>
public sealed class RobustnessTests : IDisposable
{
	readonly ServerUnderTest server = new();

	public void Dispose() => server.Dispose();

	[Fact]
	public void The_server_handles_all_received_messages_before_it_stops()
	{
		var ana = server.Register("Ana");
		// Send only writes to the pipe. The server hasn't run since, so the message is still
		// unread when the pipe is closed.
		ana.Send(new ChangeUserNation { NationName = "FR" });
		ana.Pipe.Dispose();
		// The token is already canceled, so the message can only be handled on the way out of Run.
		// The nation is then read from the reopened database.
		server.Host.Run(new(canceled: true));
		server.Restart();
		Assert.Equal("FR", server.LoginAgain(ana).LoadProfile().BasicData.Nation);
	}

	[Fact]
	public void Random_bytes_do_not_crash_the_server()
	{
		// The fixed seed repeats the same sequence in each run, so a failure can be reproduced.
		var random = new Random(1);
		var messageCodes = MessageCodes();
		var player = server.Register("Ana");
		for (var i = 0; i < 3000; i++)
		{
			// Every tenth frame comes from a connection that hasn't logged in, the others from a
			// logged-in player.
			var client = i % 10 == 0 ? server.Connect() : player;
			// The inner call gives a limit from 1 to 60, the outer one a length from 0 to 59, so
			// short bodies are more frequent than long ones.
			var body = new byte[random.Next(random.Next(60) + 1)];
			random.NextBytes(body);
			client.Pipe.Write(Frame(messageCodes[random.Next(messageCodes.Length)], body));
			// Bytes without a header disturb the framing. Multiples of 20 are also multiples of
			// 10, so they go to a new connection and not to the player's.
			if (i % 20 == 0)
				client.Pipe.Write(body);
			server.Wait(0.05);
			client.DiscardMessages();
			// The server may close the connection because of such input. Logging in again keeps
			// the later frames coming from a logged-in player.
			if (player.Pipe.State == PipeState.Closed)
			{
				var reconnected = server.Connect();
				reconnected.Login(player.Token);
				player = reconnected;
			}
		}

		Assert.True(server.Register("Bob").Id > 0);
	}

	[Fact]
	public void Many_other_players_do_not_reset_the_rate_limit_of_a_player()
	{
		RateLimiter<int> limiter = new(server.Host.World, new(Burst: 3, Interval: 10));
		for (var attempt = 0; attempt < 3; attempt++)
			Assert.True(limiter.TryAcquire(0));
		// After the burst of 3 is used up, one interval of 10 seconds gives back a single attempt.
		server.Clock.Advance(10);
		for (var other = 1; other < 3000; other++)
			limiter.TryAcquire(other);

		Assert.True(limiter.TryAcquire(0));
		// If the 2999 other keys had pushed out the entry of player 0, the player would have a
		// full burst of 3 again and this second attempt would succeed.
		Assert.False(limiter.TryAcquire(0));
	}

	/// <summary>
	/// Login is left out, so these frames don't log in as somebody else. Distinct is needed if
	/// several types yield the same code.
	/// </summary>
	static short[] MessageCodes() => [.. typeof(LoginMsg).Assembly.GetTypes()
		.Select(t => MessageMetaInfoPool.Instance.GetMessageCode(t)).Where(c => c > 1000 && c != (short)OPCODE_GAME.OpLogin).Distinct()];

	static byte[] Frame(short code, byte[] body)
	{
		// The header has 16 bytes, and those not set here stay zero. The length field holds the
		// body length plus 2, not the frame length: a body of 3 bytes gives a frame of 19 bytes
		// with the length 5.
		var frame = new byte[16 + body.Length];
		"zt4."u8.CopyTo(frame);
		BitConverter.TryWriteBytes(frame.AsSpan(4), (short)(body.Length + 2));
		BitConverter.TryWriteBytes(frame.AsSpan(6), code);
		frame[8] = 2;
		body.CopyTo(frame, 16);
		return frame;
	}

	[Fact]
	public void Requests_without_content_cause_no_errors()
	{
		var player = server.Register("Ana");
		var errors = new List<string>();
		(long, long) Balance() => (server.Host.World.Players[player.Id].Coins, server.Host.World.Players[player.Id].Diamonds);
		// Some gifts are requested with an empty message. The player receives each of them once.
		OPCODE_GAME[] gifts = [OPCODE_GAME.OpGetReward, OPCODE_GAME.OpLoteryMsg, OPCODE_GAME.OpGetDiamondAfterDiamond];
		void RecordLog(string kind, string text)
		{
			if (kind == "error")
				errors.Add(text);
		}

		Log.Written += RecordLog;
		try
		{
			foreach (var code in MessageCodes())
			{
				// The balance is read again for each code, so a gift from an earlier request
				// doesn't affect the comparison.
				var balance = Balance();
				// Zero bytes are a valid Protobuf message in which each field has its default
				// value, so the request gets past decoding.
				player.Pipe.Write(Frame(code, []));
				// Time must pass between the requests, because a client that sends too many at
				// once is disconnected, and the connection must still be open at the end.
				server.Wait(0.2);
				player.DiscardMessages();
				if (!gifts.Contains((OPCODE_GAME)code))
					Assert.True(balance == Balance(), $"{(OPCODE_GAME)code}: {balance} became {Balance()}");
			}
		}
		finally
		{
			Log.Written -= RecordLog;
		}

		Nothing.In(errors);
		Assert.Equal(PipeState.Open, player.Pipe.State);
	}

	[Theory]
	[InlineData("GET /config/config.json HTTP/1.1", "200 OK")]
	[InlineData("GET /../server.db HTTP/1.1", "404 Not Found")]
	[InlineData("GET /%2e%2e/server.db HTTP/1.1", "404 Not Found")]
	[InlineData("GET /bundle%00 HTTP/1.1", "")]
	[InlineData("nonsense", "400 Bad Request")]
	public void The_content_server_only_serves_its_own_files(string request, string status)
	{
		var pipe = server.Network.Connect("127.0.0.1", server.Host.ContentPort);
		// The empty line ends the HTTP headers, so the server has the complete request.
		pipe.Write(System.Text.Encoding.ASCII.GetBytes(request + "\r\nHost: x\r\n\r\n"));
		server.Step();
		var answer = new byte[1000];
		var count = pipe.Read(answer);
		// An empty status accepts any answer, including none. That case depends on the
		// registration below, which shows that the server still works.
		Assert.StartsWith(status == "" ? "" : "HTTP/1.1 " + status, System.Text.Encoding.ASCII.GetString(answer, 0, count));
		Assert.True(server.Register("Ana").Id > 0);
	}

	[Fact]
	public void No_confirmed_data_is_lost_when_the_disk_is_full()
	{
		var ana = server.Register("Ana");
		server.Change(ana, p => p.Coins = 777);
		server.Step();
		// SQLite applies this limit per connection, so it must be set through the server's own
		// store. It can't go below the current size: 1 means that the file can't grow any more.
		void SetMaxPages(int count) => server.Host.World.Store.Query($"PRAGMA max_page_count = {count}", _ => 0);

		SetMaxPages(1);
		var tokens = new List<string>();
		List<string> exceptions = [];
		void RecordLog(string kind, string text)
		{
			if (text.Contains(nameof(KeyNotFoundException)))
				exceptions.Add(text);
		}

		Log.Written += RecordLog;
		for (var i = 0; i < 200; i++)
		{
			var client = server.Connect();
			client.Send(new LoginMsg { Type = "Velmora", Nickname = $"Bob{i}", Gender = "male" });
			// Only a player who was told that the login succeeded counts as confirmed. Each of
			// these tokens must still work after the restart.
			if (client.ReceiveMessages().OfType<LoginMsg>().FirstOrDefault() is { State: E_LOGIN_STATES.LsLoginOk } answer)
				tokens.Add(answer.DeviceToken);
			// Spaces out the attempts, because registrations from the same address are limited.
			server.Wait(400, step: 1);
		}
		Log.Written -= RecordLog;
		// At least one player must fit into the remaining space, and at most 150 of 200 shows that
		// the page limit really took effect.
		Assert.InRange(tokens.Count, 1, 150);
		// Players who couldn't be saved must still be able to disconnect without an error.
		Nothing.In(exceptions);

		SetMaxPages(100000);
		var eva = server.Register("Eva");
		eva.DiscardMessages();
		SetMaxPages(1);
		// If there isn't enough disk space for the changes of one player, the changes of others in the same transaction are lost, too.
		var world = server.Host.World;
		// This request succeeds on its own, but its change isn't committed yet and its message is
		// held back.
		Assert.True(world.RunRequest("gain", () =>
		{
			world.Players[eva.Id].Coins++;
			world.Online[eva.Id].Send(new CoinPackMsg());
		}));
		// A name of 100000 characters needs new pages, so saving it fails and takes Eva's
		// uncommitted coin with it.
		Assert.False(world.RunRequest("too much", () => world.Players[ana.Id].Nickname = new('x', 100000)));
		// Eva must not be told about a coin that was lost. She is disconnected instead.
		Assert.Empty(eva.ReceiveMessages());
		Assert.Equal(PipeState.Closed, eva.Pipe.State);

		SetMaxPages(100000);
		server.Restart();
		Assert.Equal(777u, server.LoginAgain(ana).LoadProfile().BasicData.CoinCount);
		Assert.All(tokens, token => Assert.Equal(E_LOGIN_STATES.LsLoginOk, server.Connect().Login(token).State));
	}

	[Fact]
	public void A_client_cannot_fill_the_database_by_reporting_clicks_on_unknown_buttons()
	{
		var client = server.Register("Ana");
		var other = server.Register("Bob");
		// Press uses the variable and not its first value, so it sends as Bob once client is
		// reassigned.
		void Press(params IEnumerable<string> buttons) =>
			client.Send(new ClickStatisticsMsg { ButtonClickCount = { buttons.ToDictionary(static b => b, static _ => 1u) } });
		Press("hub/play");
		for (var i = 0; i < 60; i++)
		{
			// 60 rounds of 50 names make 3000 different buttons, of which at most about 300 may be
			// stored.
			Press(Enumerable.Range(0, 50).Select(n => $"{i}/{n}"));
			server.Wait(0.1);
		}
		Press("hub/play");
		client = other;
		// A name that is new after the flood must still be counted for another player.
		Press("hub/store");
		server.Step();

		var clicks = server.Host.World.Store.Query("SELECT button, count FROM click", static r => (r.GetString(0), r.GetInt32(1)));
		Assert.InRange(clicks.Count, 1, 300);
		Assert.Contains(("hub/play", 2), clicks);
		Assert.Contains(("hub/store", 1), clicks);
	}

	[Fact]
	public void A_network_frame_with_an_invalid_length_closes_the_connection()
	{
		var client = server.Connect();
		client.Pipe.Write([0, 0, 1, 2]);
		server.Step();
		client.DiscardMessages();
		Assert.Equal(PipeState.Closed, client.Pipe.State);
	}

	[Fact]
	public void A_client_that_sends_too_many_requests_is_disconnected()
	{
		var client = server.Register("Ana");
		client.DiscardMessages();
		server.Wait(1);
		for (var i = 0; i < 100; i++)
			client.Send(new PlayerChipInfo());
		// The clock stands still while the 100 requests are handled, so no allowance comes back:
		// 30 are answered and the rest are dropped.
		Assert.Equal(30, client.ReceiveMessages().Count);

		for (var i = 0; i < 300; i++)
			client.Send(new PlayerChipInfo());
		client.DiscardMessages();
		Assert.Equal(PipeState.Closed, client.Pipe.State);
	}

	[Fact]
	public void The_number_of_registrations_per_IP_address_is_limited()
	{
		for (var i = 0; i < 10; i++)
			server.Register($"Ana{i}");
		Assert.Equal(E_LOGIN_ERROR.LsDbQueryInvalid, server.Connect().Register("Bob").Error);

		server.Wait(3600, step: 1);
		Assert.Equal(E_LOGIN_STATES.LsLoginOk, server.Connect().Register("Bob").State);
	}

	[Theory]
	[InlineData("equipment.csv", "1102,TXT_Equip_1102,14,10,1", "1102,TXT_Equip_1102,14,ten,1", "equipment.csv:3: rarity is \"ten\"")]
	[InlineData("lottery.csv", "0,0,2,item,2,0.15,40003", "0,0,2,item,2", "lottery.csv:3: 5 cells instead of 7")]
	[InlineData("player-levels.csv", "2,30101", "2,99", "player-levels.csv:3: reward_id: 99 is not an item")]
	[InlineData("chest-odds.csv", "301,equipment,rare", "301,equipment,rar", "chest-odds.csv:3: outcome is \"rar\"")]
	[InlineData("skills.csv", "\n2,2,1,3", "\n99,2,1,3", "Skill.csv:3: skill 2 appears twice or is missing in skills.csv")]
	[InlineData("items.csv", "40001,skill,1,", "40001,skill_pack,1,", "Skill.csv:2: items.csv has no row for Skill 1")]
	[InlineData("items.csv", "1102,equipment,1102", "1102,equipment,1101", "items.csv:3: Equipment 1101 must also have the global id 1101")]
	[InlineData("../DataDesign/PVE.csv", "goal:2\",10001:77", "goal:2\",19999:77", "PVE.csv:2: Reward: 19999 is not an item")]
	[InlineData("../DataDesign/PVE.csv", "\n3,1,", "\n2,6,", "PVE.csv:12: task 3-1 must be here, because each level has 5 tasks")]
	[InlineData("settings.csv", "match,same_pair,30", "match,pair,3", "settings.csv: the value match, same_pair is missing")]
	public void An_invalid_table_is_reported_with_file_line_and_reason(string file, string oldText, string newText, string expectedError)
	{
		// The constructor loads the changed copy of the tables and deletes its folder when it
		// throws, so there is nothing to dispose. The reported file can differ from the changed
		// one, because tables are checked against each other.
		var fault = Assert.Throws<InvalidDataException>(() => new ServerUnderTest((file, oldText, newText)));
		Assert.StartsWith(expectedError, fault.Message);
	}

	/// <summary>
	/// The second host has its own network, so the exception can't come from a port that is in use.
	/// </summary>
	[Fact]
	public void Two_servers_cannot_use_the_same_data_folder_at_the_same_time() =>
		Assert.Throws<IOException>(() => new ServerHost(new(server.Folder, ServerUnderTest.ContentFolder), new MemoryNetwork(), TimeProvider.System));

	[Fact]
	public void A_failed_request_changes_no_data()
	{
		var client = server.Register("Ana");
		client.DiscardMessages();
		var world = server.Host.World;
		var coins = world.Players[client.Id].Coins;
		var (club, robot) = (world.Clubs.All.First().Id, world.Clubs.All.First().Members[0].Player);

		// The request changes clubs, coins, names and outgoing messages before it throws.
		// RunRequest must undo all four and return false instead of passing the exception on.
		Assert.False(world.RunRequest("test", () =>
		{
			world.Clubs.Dissolve(world.Clubs.Find(club)!);
			world.Wallet.AddCoins(world.Players[client.Id], 1000, "test");
			world.Names.Register("Taken", client.Id);
			world.Online[client.Id].Send(new CoinPackMsg());
			throw new InvalidOperationException("on purpose");
		}));

		Assert.Empty(client.ReceiveMessages());
		Assert.Equal(coins, world.Players[client.Id].Coins);
		Assert.True(world.Names.IsFree("Taken"));
		Assert.Contains(world.Clubs.All, c => c.Id == club);
		Assert.False(world.Clubs.HasNoClub(robot));
	}
}
