/*
 * Puts the server under load, moves its clock and damages its files, then checks that players are
 * still served. The server runs inside the test process and advances when a test calls Step, Wait
 * or Host.Step, on a clock that the test can set. The file handle test is the exception: it starts
 * a separate program and uses real sockets. The damage tests stop the host, change server.db,
 * expect the restart to be refused, and then put back a backup or the intact bytes before
 * restarting.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Base;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>
/// Tests how the server copes with too many connections, wrong clocks and damaged disks. Players must not notice anything, or must get a
/// clear message. To run only these tests: ./test --filter Category=Stress
/// </summary>
[Trait("Category", "Stress")]
public sealed class StressTests : IDisposable
{
	readonly ServerUnderTest server = new();

	public void Dispose() => server.Dispose();

	static readonly TimeSpan day = TimeSpan.FromDays(1);

	/// <summary>
	/// The wait of one second lets the server run and react to the jump before the test goes on.
	/// </summary>
	void MoveClock(TimeSpan by)
	{
		server.Clock.Set(server.Clock.GetUtcNow() + by);
		server.Wait(1);
	}

	[Fact]
	public void Idle_connections_are_closed_to_make_room_for_players()
	{
		var ana = server.Register("Ana");
		// The loop opens 600 connections, six times this limit. Ana's must survive them, and Bob
		// must still get in.
		server.Network.MaxConnections = 100;
		for (var i = 0; i < 300; i++)
		{
			server.Connect();
			_ = server.Network.Connect("127.0.0.1", i % 2 == 0 ? server.Host.LoginPort : server.Host.ContentPort);
		}
		server.Wait(5, 0.1);

		Assert.True(ana.Ask(new PlayerChipInfo()).Count > 0);
		Assert.Equal(E_LOGIN_STATES.LsLoginOk, server.Connect().Register("Bob").State);
	}

	[Fact]
	public void The_number_of_idle_connections_per_IP_address_is_limited()
	{
		var ana = server.Register("Ana");
		var connections = Enumerable.Range(0, 500).Select(_ => server.Connect()).ToList();
		server.Wait(11);

		// The newest connection is among the 200 that remain, so older idle ones make way. Ana
		// connected before them all, but she is logged in and must be kept.
		Assert.Equal(200, connections.Count(c => { c.DiscardMessages(); return c.Pipe.State == PipeState.Open; }));
		Assert.Equal(PipeState.Open, connections[^1].Pipe.State);
		Assert.Equal(PipeState.Open, ana.Pipe.State);
	}

	/// <summary>All clients send their login before the server handles the first one.</summary>
	[Fact]
	public void The_server_responds_quickly_even_if_thousands_of_players_reconnect_at_the_same_time()
	{
		var ana = server.Register("Ana");
		ana.DiscardMessages();
		var loginConnections = Enumerable.Range(0, 2500).Select(_ => server.Network.Connect("127.0.0.1", server.Host.LoginPort)).ToList();
		loginConnections.ForEach(static c => c.Write(Coder.Encode(new RequestGameserverMsg())));
		var gameConnections = Enumerable.Range(0, 1500).Select(_ => server.Connect()).ToList();
		gameConnections.ForEach(c => c.Send(new LoginMsg { Type = "Velmora", DeviceToken = "lost" }));
		// The time limit below is measured on this clock, at 0.1 ms per read, and not on the clock
		// of the machine that runs the test.
		server.Clock.TimePerRead = TimeSpan.FromMilliseconds(0.1);
		// One step makes the server start on the backlog, so Ana's request arrives behind 4000
		// waiting clients.
		server.Host.Step();

		ana.Send(new PlayerChipInfo());
		var start = server.Clock.GetTimestamp();
		while (!HasAnswer(ana))
			server.Host.Step();
		Assert.InRange(server.Clock.GetElapsedTime(start).TotalMilliseconds, 0, 100);

		// The backlog gets 2000 more steps. After that, a read of zero bytes means that a client
		// got no answer at all.
		for (var i = 0; i < 2000; i++)
			server.Host.Step();
		var bytes = new byte[1000];
		Assert.DoesNotContain(loginConnections, c => c.Read(bytes) == 0);
		Assert.DoesNotContain(gameConnections, c => c.Pipe.Read(bytes) == 0);
	}

	/// <summary>
	/// Takes up to 1000 bytes off the pipe, so the answer can't be decoded afterwards.
	/// </summary>
	static bool HasAnswer(ServerClient client) => client.Pipe.Read(new byte[1000]) > 0;

	[Fact]
	public void The_server_survives_more_connections_than_it_has_file_handles()
	{
		// Other operating systems limit file handles in a different way.
		if (!OperatingSystem.IsLinux())
			return;

		using ServerProgram program = new(Path.Combine(server.Folder, "crowded"), ServerUnderTest.ContentFolder, maxFileHandles: 400);
		List<Socket> connections = [];
		try
		{
			TcpNetwork network = new();
			using var ana = network.Connect("127.0.0.1", program.GamePort);
			SocketTests.Ask<LoginMsg>(ana, new LoginMsg { Nickname = "Ana", Gender = "female" });
			// Connect from many IP addresses, one connection after the other, until almost no file handles are left.
			for (var i = 0; i < 600 && Directory.GetFileSystemEntries($"/proc/{program.Process.Id}/fd").Length < 395; i++, Thread.Sleep(3))
			{
				// Fifty connections share an address: i = 0 to 49 end in 1, and i = 599 would end
				// in 12. This stays below the 200 idle connections per address that the server
				// keeps open, so file handles become scarce first.
				connections.Add(new(SocketType.Stream, ProtocolType.Tcp));
				connections[i].Bind(new IPEndPoint(IPAddress.Parse($"127.0.1.{1 + i / 50}"), 0));
				connections[i].Connect(IPAddress.Loopback, program.GamePort);
			}
			// The first request to the content server must also work, although .NET still has to load some of its files.
			using HttpClient http = new() { Timeout = ChildProcess.Timeout };
			Assert.Contains("interstitial_ads", http.GetStringAsync($"http://127.0.0.1:{program.ContentPort}/config/config.json").Result);
			// The pauses keep Ana's connection in use for at least half a second while handles are
			// scarce. Bob must then get in as a new client.
			for (var i = 0; i < 5; i++)
			{
				SocketTests.Ask<HeartBeatBack>(ana, new HeartBeat());
				Thread.Sleep(100);
			}

			using var bob = network.Connect("127.0.0.1", program.GamePort);
			SocketTests.Ask<LoginMsg>(bob, new LoginMsg { Nickname = "Bob", Gender = "male" });
		}
		finally
		{
			connections.ForEach(static c => c.Dispose());
		}
	}

	[Fact]
	public void The_data_for_the_hub_is_only_sent_once_per_login()
	{
		var ana = server.Register("Ana");
		ana.DiscardMessages();

		ana.Send(new LoadProfileMsg());

		// Assert.Single fails if anything besides the profile comes back. Only the new login below
		// may bring LoadStadiumsMsg again.
		Assert.Equal("Ana", Assert.IsType<LoadProfileMsg>(Assert.Single(ana.ReceiveMessages())).BasicData.Nickname);
		server.LoginAgain(ana).Take<LoadStadiumsMsg>();
	}

	/// <summary>
	/// Returns right after writing. The answer appears on the pipe while the caller steps the
	/// server.
	/// </summary>
	IPipe Download(string request)
	{
		var pipe = server.Network.Connect("127.0.0.1", server.Host.ContentPort);
		pipe.Write(Encoding.ASCII.GetBytes(request));
		return pipe;
	}

	[Fact]
	public void A_slow_download_does_not_fill_the_servers_memory()
	{
		const int Size = 1_000_000;
		var file = new byte[Size];
		new Random(1).NextBytes(file);
		Directory.CreateDirectory(Path.Combine(server.Folder, "downloads"));
		File.WriteAllBytes(Path.Combine(server.Folder, "downloads", "map"), file);

		// These requests ask for 100 MB in total, and nothing is read for the next 10 seconds.
		var pipe = Download(string.Concat(Enumerable.Repeat("GET /map HTTP/1.1\r\n\r\n", 100)));
		server.Wait(10, 0.1);

		var arrived = new byte[3 * Size];
		var count = pipe.Read(arrived);
		// At most 100 kB of the 100 MB may be waiting for the client. The lower bound makes sure
		// that the download has begun.
		Assert.InRange(count, 1, 100_000);
		while (count < 2 * Size)
		{
			server.Step();
			// Each read makes room for the next part. Two million bytes cover the first header,
			// the whole file and the start of the second response.
			count += pipe.Read(arrived.AsSpan(count));
		}
		// The first body starts right after the blank line, whose search text is 4 bytes long. The
		// second response must follow exactly Size bytes later.
		var start = arrived.AsSpan().IndexOf("\r\n\r\n"u8) + 4;
		Assert.True(arrived.AsSpan(start, Size).SequenceEqual(file));
		Assert.True(arrived.AsSpan(start + Size).StartsWith("HTTP/1.1 200 OK"u8));
	}

	[Fact]
	public void Clients_that_send_requests_without_reading_the_responses_are_disconnected()
	{
		var pipe = Download("GET /config/config.json HTTP/1.1\r\n\r\n");
		server.Step();
		// These bytes arrive while the first response is still unread.
		pipe.Write(new byte[9000]);
		server.Wait(1, 0.1);

		pipe.Read(new byte[10_000]);
		Assert.Equal(PipeState.Closed, pipe.State);
	}

	/// <summary>
	/// HTTP/1.1 keeps a connection open by default and HTTP/1.0 closes it, but the Connection
	/// header can override both. The last case also varies upper and lower case, which must not
	/// matter in a header name.
	/// </summary>
	[Theory]
	[InlineData("GET /none HTTP/1.1\r\n\r\n", PipeState.Open)]
	[InlineData("GET /none HTTP/1.1\r\nConnection: close\r\n\r\n", PipeState.Closed)]
	[InlineData("GET /config/config.json HTTP/1.0\r\n\r\n", PipeState.Closed)]
	[InlineData("GET /none HTTP/1.0\r\nconnection: Keep-Alive\r\n\r\n", PipeState.Open)]
	public void The_content_server_closes_a_connection_at_the_clients_request(string request, PipeState state)
	{
		var pipe = Download(request);
		var answer = new byte[1000];
		for (var i = 0; i < 3; i++)
		{
			server.Step();
			// Every read starts at the front of the array, so the status line is only found below
			// if the response fits into one read. A read that returns nothing leaves it in place.
			pipe.Read(answer);
		}

		Assert.StartsWith("HTTP/1.1", Encoding.ASCII.GetString(answer));
		Assert.Equal(state, pipe.State);
	}

	[Theory]
	[InlineData(1)]
	[InlineData(-1)]
	public void Changing_the_servers_clock_does_not_affect_running_matches_or_matchmaking(int days)
	{
		ServerClient ana = server.Register("Ana"), bob = server.Register("Bob");
		ana.DiscardMessages();
		ana.Send(new HandleStadiumsMsg { StadiumId = 1 });
		ana.Send(new ChallengeMsg { ChallengeType = ChallengeType.ChallengeNormal });
		server.Wait(16);
		ana.Send(new PlayerIntroFinishedMsg());
		server.Wait(4);
		// Bob starts to search when Ana's match is already running, so the clock jump hits both a
		// round and a pending search.
		bob.Send(new HandleStadiumsMsg { StadiumId = 1 });
		bob.Send(new ChallengeMsg { ChallengeType = ChallengeType.ChallengeNormal });
		server.Step();

		MoveClock(days * day);

		// Ana's role in the round isn't fixed, so her result has to match it: shooting if she was
		// told to shoot, otherwise keeping.
		ana.Send(ana.Has<StartShootingMsg>() ? new ShootingResultMsg() : new KeepingResultMsg());
		server.Wait(1);
		ana.Take<RoundFinishedMsg>();
		server.Wait(16);
		bob.Take<StartGameMsg>();
	}

	[Fact]
	public void Rewards_are_not_given_twice_if_the_servers_clock_was_temporarily_wrong()
	{
		var ana = server.Register("Ana");
		ana.DiscardMessages();
		int PackCount() => server.Host.World.Players[ana.Id].Shop.PurchaseCounts.GetValueOrDefault("cycle_free_daily");
		int LeagueSecondsLeft()
		{
			ana.DiscardMessages();
			return ana.Ask(new LeagueGroupMsg()).RemainSettleTime;
		}
		void CollectRewards()
		{
			ana.Send(new BuyIapPackMsg { PackId = "cycle_free_daily" });
			ana.Send(new GetReward());
			server.Step();
		}
		var secondsLeft = LeagueSecondsLeft();
		CollectRewards();

		MoveClock(day);
		CollectRewards();
		var coins = server.Host.World.Players[ana.Id].Coins;
		// The clock goes from day 1 to day 0, day -1 and back to day 0. Rewards were already
		// collected up to day 1, so the coins must stay as they were then and the pack count must
		// be 1.
		foreach (var change in new[] { -day, -day, day })
		{
			MoveClock(change);
			CollectRewards();
		}
		Assert.Equal((1, coins), (PackCount(), server.Host.World.Players[ana.Id].Coins));

		// Makes the server handle the league on day 9. Back on day 0, the time left must equal the
		// first reading, less up to 60 seconds for the waits in between.
		MoveClock(9 * day);
		LeagueSecondsLeft();
		MoveClock(-9 * day);
		Assert.InRange(LeagueSecondsLeft(), secondsLeft - 60, secondsLeft);
	}

	/// <summary>
	/// Cooldowns of features. Start begins the cooldown while the clock is a month ahead. IsOver returns whether the feature is
	/// available half a day after the clock was corrected.
	/// </summary>
	static readonly Dictionary<string, (Action<World, Player> Start, Func<World, Player, bool> IsOver)> cooldowns = new()
	{
		["invitations"] = ((w, p) => (p.UsedInvites, p.InvitesFullAt) = (99, w.Now + 3600), (w, p) => w.Invites.InvitesLeft(p) > 0),
		["league bonus"] = ((w, p) => p.League.BonusTakenAt = w.Now, (w, p) => w.Leagues.BonusCoins(p) > 0),
		["video bonus"] = ((w, p) => (p.Bonus.OfferedBonus, p.Bonus.NextOfferAt) = (0, w.Now + 600), (w, p) => w.Bonuses.Next(p).Id > 0),
		["sports bag"] = ((w, p) => { w.Bonuses.Bag(p); w.Bonuses.TakeBag(p); }, (w, p) => w.Bonuses.HasBag(p)),
		["golden ball task"] = ((w, p) => { w.Tasks.FillSlots(p); (p.Tasks.Slots[0].Task, p.Tasks.Slots[0].NextAt) = (0, w.Now + 600); },
			(w, p) => w.Tasks.PlayerTasks(p).AllTask[0].TaskId > 0),
		["streak challenge"] = ((w, p) => (p.Streak.IsCompleted, p.Streak.NextAt) = (true, w.Now + 600),
			(w, p) => !w.Streaks.Record(p).Complete),
		["renaming"] = ((w, p) => p.NextRenameAt = w.Now + w.Names.RenameCooldown, (w, p) => w.Names.RenameCooldownLeft(p) == 0),
	};

	/// <summary>
	/// The test gets only the name and looks up the two functions itself. A new entry in the
	/// dictionary becomes a test case without further changes.
	/// </summary>
	public static TheoryData<string> Cooldowns => [.. cooldowns.Keys];

	[Theory]
	[MemberData(nameof(Cooldowns))]
	public void Cooldowns_end_on_time_even_if_the_servers_clock_was_a_month_ahead_when_they_started(string name)
	{
		var ana = server.Register("Ana");
		var (start, isOver) = cooldowns[name];
		// Start runs on day 30 and IsOver on day 0.5. An end time stored as Now + 600 is then
		// still about 29.5 days away, so the test fails if the server just waits for it.
		MoveClock(30 * day);
		server.Change(ana, player => start(server.Host.World, player));
		MoveClock(-29.5 * day);

		server.Change(ana, player => Assert.True(isOver(server.Host.World, player)));
	}

	[Fact]
	public void The_registration_limit_ends_after_an_hour_even_if_the_servers_clock_is_set_back()
	{
		MoveClock(30 * day);
		for (var i = 0; i < 10; i++)
			server.Register($"Ana{i}");
		// The ten registrations now lie 30 days in the future. One hour of server time must still
		// be enough for Bob to get in.
		MoveClock(-30 * day);
		server.Wait(3600, step: 1);

		Assert.Equal(E_LOGIN_STATES.LsLoginOk, server.Connect().Register("Bob").State);
	}

	/// <summary>Stops the server, damages its database and starts it again. Returns the error message.</summary>
	string RestartAfterDamage(Action<string> damage)
	{
		var file = Path.Combine(server.Folder, "server.db");
		// Disposed first, so that the damage is done to a closed database. As the restart must
		// fail, the caller has to repair the files and call Restart again.
		server.Host.Dispose();
		damage(file);
		return Assert.Throws<DamagedStoreException>(server.Restart).Message;
	}

	[Fact]
	public void The_server_detects_a_damaged_database_page_when_it_starts()
	{
		const int PageSize = 4096;
		for (var i = 0; i < 5; i++)
			server.Register($"Ana{i}");
		server.Host.Dispose();
		var file = Path.Combine(server.Folder, "server.db");
		var intactFile = File.ReadAllBytes(file);
		var noise = new byte[PageSize];
		new Random(1).NextBytes(noise);

		for (var page = 0; page < intactFile.Length / PageSize; page++)
		{
			// Starts from the intact bytes each time, so exactly one page is damaged and has to be
			// noticed on its own.
			var damaged = intactFile.ToArray();
			noise.CopyTo(damaged, page * PageSize);
			File.WriteAllBytes(file, damaged);
			Assert.Contains("server.db", Assert.Throws<DamagedStoreException>(server.Restart).Message);
		}
		File.WriteAllBytes(file, intactFile);
		server.Restart();
	}

	[Fact]
	public void If_the_server_starts_with_a_partly_damaged_database_players_can_still_log_in()
	{
		const int SectorSize = 512;
		var ana = server.Register("Ana");
		server.Host.Dispose();
		var file = Path.Combine(server.Folder, "server.db");
		var intactFile = File.ReadAllBytes(file);
		var noise = new byte[SectorSize];
		new Random(1).NextBytes(noise);

		// A sector is an eighth of a page. Sectors that hold only zeros are skipped. For the
		// others two outcomes are allowed: the start is refused with DamagedStoreException, or Ana
		// can log in and keeps her ID.
		for (var offset = 0; offset < intactFile.Length; offset += SectorSize)
			if (intactFile.AsSpan(offset, SectorSize).ContainsAnyExcept((byte)0))
			{
				var damaged = intactFile.ToArray();
				noise.CopyTo(damaged, offset);
				File.WriteAllBytes(file, damaged);
				if (Record.Exception(server.Restart) is not DamagedStoreException)
					Assert.Equal(ana.Id, server.LoginAgain(ana).Id);
			}
		File.WriteAllBytes(file, intactFile);
		server.Restart();
	}

	/// <summary>
	/// Sorted so that the newest backup comes last, which Backups[^1] relies on. The folder is read
	/// again at each use and must exist.
	/// </summary>
	string[] Backups => [.. Directory.GetFiles(Path.Combine(server.Folder, "copies")).Order(StringComparer.Ordinal)];

	/// <summary>
	/// Leaves a different number of coins before each restart, which shows later which backup was
	/// restored.
	/// </summary>
	void GiveCoin(ServerClient client) => server.Change(client, static p => p.Coins++);

	[Theory]
	[InlineData(false, "it is empty")]
	[InlineData(true, "it is missing")]
	public void A_lost_database_can_be_restored_from_the_latest_backup(bool isMissing, string reason)
	{
		var ana = server.Register("Ana");
		// This hour passes on the server's clock, but the wait for the backup below is in real
		// time.
		server.Wait(3601, step: 1);
		// The server creates the backup in the background.
		Assert.True(SpinWait.SpinUntil(
			() => Directory.Exists(Path.Combine(server.Folder, "copies")) && Backups is [var backup] && backup.EndsWith(".db"),
			ChildProcess.Timeout));
		// Bob registers after the backup has appeared, so the check of his ID below covers a
		// player who joined later.
		var bob = server.Register("Bob");

		var refusal = RestartAfterDamage(file =>
		{
			if (isMissing)
				File.Delete(file);
			else
				File.WriteAllBytes(file, []);
		});
		Assert.Contains($"server.db: {reason}. Replace it with a backup. The latest one is {Backups[^1]}", refusal);
		ServerHost.RestoreBackup(server.Folder);
		server.Restart();
		Assert.Equal((ana.Id, bob.Id), (server.LoginAgain(ana).Id, server.LoginAgain(bob).Id));
		// RestoreBackup keeps the empty database under this name. If the file was missing, there
		// is nothing to keep.
		Assert.Equal(!isMissing, File.Exists(Path.Combine(server.Folder, "server-damaged-1.db")));

		// The latest backup may be damaged, too.
		RestartAfterDamage(file => Array.ForEach([file, Backups[^1]], static f => File.WriteAllBytes(f, [1, 2, 3])));
		// The database and the newest backup now hold three bytes each, so an older backup has to
		// be used.
		ServerHost.RestoreBackup(server.Folder);
		server.Restart();
		Assert.Equal(ana.Id, server.LoginAgain(ana).Id);
	}

	[Fact]
	public void The_server_keeps_the_latest_backups_and_one_for_each_earlier_day()
	{
		var ana = server.Register("Ana");
		// Earlier versions only used the date as the name of a backup.
		server.Restart();
		File.Move(Backups.Single(), Path.Combine(server.Folder, "copies", "2026-03-02.db"));
		// Each round adds one backup, which makes twelve with the renamed one. Eight must remain:
		// the three created last and one for each of the five days before them. The renamed one is
		// dropped, and so are those from 12, 13 and 14 o'clock on the sixth day. The last backup
		// has the earliest date but still sorts last, because the part of the name before the
		// first underscore comes first.
		foreach (var hours in new[] { 24, 24, 24, 24, 24, 24, 1, 1, 1, 1, -24 * 30 })
		{
			server.Clock.Set(server.Clock.GetUtcNow().AddHours(hours));
			GiveCoin(ana);
			server.Restart();
		}

		Assert.Equal(
			[
				"2026-03-03_1200", "2026-03-04_1200", "2026-03-05_1200", "2026-03-06_1200", "2026-03-07_1200",
				"2026-03-08_1500", "2026-03-08_1600", "2026-02-06_1600",
			],
			Backups.Select(static c => Path.GetFileNameWithoutExtension(c).Split('_', 2)[1]));
		// The last backup was made after the clock went back 30 days. Getting these coins again
		// shows that the backup created last is restored, not the one with the latest date.
		var coins = server.Host.World.Players[ana.Id].Coins;
		RestartAfterDamage(File.Delete);
		ServerHost.RestoreBackup(server.Folder);
		server.Restart();
		Assert.Equal(coins, server.Host.World.Players[ana.Id].Coins);
	}

	[Fact]
	public void Damage_to_the_database_of_a_running_server_does_not_affect_its_backups()
	{
		var ana = server.Register("Ana");
		server.Restart();
		var backups = Backups;
		using (var file = new FileStream(Path.Combine(server.Folder, "server.db"), FileMode.Open, FileAccess.Write, FileShare.ReadWrite))
		{
			// The first two pages stay intact and the rest becomes zeros. The server still has the
			// file open, so the stream must share read and write access.
			file.Position = 2 * 4096;
			file.Write(new byte[file.Length - file.Position]);
		}
		// The server writes to the damaged file before it is stopped. The list of backups must
		// stay the same, so the damaged state neither adds a backup nor pushes out a good one.
		server.Host.World.Store.TestWrite();
		server.Host.World.Commit();

		RestartAfterDamage(static _ => { });
		Assert.Equal(backups, Backups);
		ServerHost.RestoreBackup(server.Folder);
		server.Restart();
		Assert.Equal(ana.Id, server.LoginAgain(ana).Id);
	}
}
