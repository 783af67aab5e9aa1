/*
 * Runs a server inside the test and talks to it with protocol messages to check registration,
 * login, the rules for player names and what survives a restart. A client first registers on a
 * connection, and loading the profile completes the registration. Tests of stored data then
 * restart or crash the server and log in again with the Token of the first client. Where the
 * answer alone proves too little, they read or change the player directly in the server's World.
 * Time passes on the server when a test calls Wait or Step, so timeouts are reached without real
 * waiting.
 */
using Base;
using Microsoft.Data.Sqlite;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public sealed class LoginTests : IDisposable
{
	/// <summary>
	/// xUnit creates a new instance of the class for each test case, so every row of a theory
	/// starts with its own server and players.
	/// </summary>
	readonly ServerUnderTest server = new();

	public void Dispose() => server.Dispose();

	/// <summary>New players must get one of the two faces that the registration window shows.</summary>
	[Theory]
	[InlineData("male", 20802)]
	[InlineData("female", 20813)]
	public void New_players_get_the_default_face_of_their_gender(string gender, uint hairId)
	{
		// With two names per gender, a face that depended on the name or on the order of
		// registration would be noticed.
		foreach (var name in new[] { "Ana", "Eva" })
		{
			var client = server.Connect();
			client.Register(name, gender);
			client.LoadProfile();
			// Nothing is changed here. The callback is just the way to get at the stored player.
			server.Change(client, player => Assert.Equal(hairId, player.Wardrobe.Face.HairDecorate));
		}
	}

	/// <summary>The refused names look like the existing ones, but contain characters from another script.</summary>
	[Theory]
	[InlineData("Kixabcdefg", "KIXABCD\u0435FG", false)]
	[InlineData("Zo\u00EBl", "Z\u043E\u0451l", false)]
	[InlineData("\u30BF\u30ED\u30FC", "\u5915\u53E3\u4E00", false)]
	[InlineData("Jörg", "Jorg", true)]
	public void Player_names_that_look_like_an_existing_one_are_refused(string name, string requestedName, bool isFree)
	{
		// The comparison must ignore case as well as script: the first row differs in both. An
		// accent within one script is a real difference, so Jorg stays free next to Jörg.
		server.Register(name);
		Assert.Equal(isFree ? E_LOGIN_STATES.LsLoginOk : E_LOGIN_STATES.LsLoginFailed, server.Connect().Register(requestedName).State);
	}

	/// <summary>Earlier versions accepted player names that look the same but use letters of different alphabets.</summary>
	[Fact]
	public void Player_names_in_an_older_database_stay_valid()
	{
		var (ana, eva) = (server.Register("Ana"), server.Register("Eva"));
		// The server has to close the database before its tables are replaced. Restart then opens
		// the altered file.
		server.Host.Dispose();
		// Without pooling, disposing the connection really closes the file, so nothing keeps
		// server.db open when the server starts again.
		using (SqliteConnection store = new($"Data Source={Path.Combine(server.Folder, "server.db")};Pooling=False"))
		{
			store.Open();
			using var command = store.CreateCommand();
			// Takes the database back to schema version 1, in which one nickname table maps names
			// to players and neither name_look nor bet_match exists. The server reads user_version
			// at the next start and has to convert the names.
			command.CommandText = $"""
				DROP TABLE name_look;
				DROP TABLE bet_match;
				CREATE TABLE nickname (name TEXT PRIMARY KEY COLLATE NOCASE, player INTEGER NOT NULL) WITHOUT ROWID;
				INSERT INTO nickname VALUES ('Ana', {ana.Id}), ('\u0410na', {eva.Id});
				PRAGMA user_version = 1;
				""";
			command.ExecuteNonQuery();
		}
		server.Restart();

		Assert.Equal(ana.Id, server.Host.World.Names.Owner("ana"));
		var reconnected = server.LoginAgain(eva);
		// A change of name goes through the converted table: Bea must then belong to Eva's player,
		// while Ana keeps her owner.
		Assert.True(reconnected.Ask(new ChangePlayerDataMSg { Nickname = "Bea", Gender = "female" }).Succeeded);
		Assert.Equal((ana.Id, eva.Id), (server.Host.World.Names.Owner("Ana"), server.Host.World.Names.Owner("Bea")));
	}

	[Fact]
	public void The_login_server_returns_the_address_of_the_game_server()
	{
		// Clients ask at the login port where the game is served. The answer names the game port
		// as text, hence the ToString below.
		var client = new ServerClient(server, server.Network.Connect("127.0.0.1", server.Host.LoginPort));

		client.Send(new RequestGameserverMsg { Version = "1.0.0", Lang = "en" });

		var answer = client.Take<PushGameserverMsg>();
		Assert.Equal(("127.0.0.1", server.Host.GamePort.ToString(), ""), (answer.Server, answer.Port, answer.Maintain));
	}

	[Fact]
	public void A_new_player_receives_all_data_for_the_hub()
	{
		var client = server.Connect();
		// The first answer asks for a gender instead of reporting success. Register then sends
		// gender and name over the same connection.
		Assert.Equal(E_LOGIN_ERROR.LeNeedGender, client.Login("").Error);
		Assert.Equal(E_LOGIN_STATES.LsLoginOk, client.Register("Ana").State);

		var profile = client.LoadProfile();

		Assert.Equal(("Ana", client.Id, "male"), (profile.BasicData.Nickname, profile.BasicData.Id, profile.BasicData.Gender));
		Assert.True(profile.BasicData.Attributes.Power > 0);
		Assert.Equal(1u, client.Take<LoadStadiumsMsg>().MaxStaNum);
		client.Take<ChestAndConfigMsg>();
		client.Take<ChestRecordMsg>();
		client.Take<TutorialMsg>();
		client.Take<EquipConfigsMsg>();
		Assert.NotEqual(0u, client.Take<AllEquipDataMsg>().UsingBaseAppearance.SkinColor);
		client.Take<CostumeRecords>();
		client.Take<JerseyNumberRecordsMsg>();
		Assert.Equal(2, client.Take<JerseyRecordsMsg>().Jerseys.Count);
	}

	/// <summary>
	/// The refused rows are close to accepted ones: a combining mark after a plain letter is
	/// refused although the single character ö is accepted, and U+3164 counts as a letter in
	/// Unicode but is invisible. A line break at the end must not slip through either.
	/// </summary>
	[Theory]
	[InlineData("Jörg", true)]
	[InlineData("Żółć7", true)]
	[InlineData("Ёлка", true)]
	[InlineData("佐々木ユウ", true)]
	[InlineData("김민수", true)]
	[InlineData("น้ำผึ้ง", true)]
	[InlineData("Nguyễn", true)]
	[InlineData("Jo\u0308rg", false)]
	[InlineData("\u3164", false)]
	[InlineData("A B", false)]
	[InlineData("Ana×", false)]
	[InlineData("Ana\n", false)]
	[InlineData("", false)]
	public void Player_names_may_contain_letters_of_every_supported_language(string name, bool isAccepted) =>
		Assert.Equal(isAccepted ? E_LOGIN_STATES.LsLoginOk : E_LOGIN_STATES.LsLoginFailed, server.Connect().Register(name).State);

	[Fact]
	public void A_players_data_survives_a_server_restart()
	{
		var first = server.Register("Ana");
		first.Send(new TutorialMsg { TutorialInfo = "0:31,12:1," });
		first.DiscardMessages();

		server.Restart();
		var reconnected = server.Connect();

		// The tuple is evaluated from left to right, so Login has already run when
		// reconnected.Token is read.
		Assert.Equal((first.Id, first.Token), (reconnected.Login(first.Token).Id, reconnected.Token));
		Assert.Equal("Ana", reconnected.LoadProfile().BasicData.Nickname);
		Assert.Equal("0:31,12:1,", reconnected.Take<TutorialMsg>().TutorialInfo);
	}

	[Theory]
	[InlineData(125, 250, 1)]
	[InlineData(600, 1200, 2)]
	[InlineData(51000, 102000, 7)]
	[InlineData(60000, 104000, 7)]
	[InlineData(150000, 150000, 8)]
	public void Migrating_player_data_from_an_earlier_version_doubles_the_number_of_fans_only_once(int oldFans, int newFans, int stadium)
	{
		// FansRaised = false marks a player whose fans have not been doubled yet. Doubling stops
		// at 104000, so 60000 becomes 104000 and not 120000, but nobody loses fans: 150000 stays
		// as it is.
		var client = server.Register("Ana");
		server.Change(client, player => (player.Fans, player.MaxFans, player.FansRaised) = (oldFans, oldFans, false));

		// The second restart shows that the mark was stored too. Otherwise 125 fans would become
		// 250 and then 500.
		for (var login = 0; login < 2; login++)
		{
			server.Restart();
			var reconnected = server.Connect();
			reconnected.Login(client.Token);
			Assert.Equal((uint)newFans, reconnected.LoadProfile().BasicData.Fans);
			Assert.Equal((uint)stadium, reconnected.Take<LoadStadiumsMsg>().MaxStaNum);
		}
	}

	[Fact]
	public void Confirmed_changes_are_not_lost_if_the_server_crashes()
	{
		var client = server.Register("Ana");
		client.Ask(new GetReward());
		var bought = client.Ask(new ISShopItemMsg { ItemId = 1 });

		// Both requests have been answered by now, so both must already be on disk. Afterwards the
		// purchase is still there, and the reward can't be collected a second time.
		server.CrashAndRestart();
		var reconnected = server.LoginAgain(client);

		Assert.True(bought.Succeeded);
		Assert.Equal(8, reconnected.Take<MySkillRecordMsg>().Skills.First(s => s.SkillId == 1).OwnedCount);
		Assert.Empty(reconnected.Ask(new GetReward()).RewardList);
	}

	[Fact]
	public void Clients_receive_a_notice_during_server_maintenance()
	{
		// The file is written while the server is running, so the notice has to take effect
		// without a restart.
		File.WriteAllText(Path.Combine(server.Folder, "maintenance.txt"), "Back at noon");
		var client = new ServerClient(server, server.Network.Connect("127.0.0.1", server.Host.LoginPort));

		client.Ask(new RequestGameserverMsg(), out PushGameserverMsg answer);

		Assert.Equal(("", "Back at noon"), (answer.Server, answer.Maintain));
	}

	[Theory]
	[InlineData("ana")]
	[InlineData("Ana Lee")]
	[InlineData("")]
	[InlineData("Adm1nAna")]
	[InlineData("ANameThatIsFarTooLong")]
	public void The_server_suggests_an_available_name_if_it_refuses_a_player_name(string name)
	{
		server.Register("Ana");
		var client = server.Connect();

		// A name of length zero is sent as a space, which must be refused with a suggestion like
		// the other names.
		var refusal = client.Register(name.Length > 0 ? name : " ");

		Assert.Equal(E_LOGIN_ERROR.LeNeedNickname, refusal.Error);
		// Registering the suggestion on the same connection proves that it is both valid and free.
		Assert.Equal(E_LOGIN_STATES.LsLoginOk, client.Register(refusal.Nickname).State);
	}

	[Fact]
	public void A_suggested_player_name_fits_into_the_input_field()
	{
		const string Taken = "北京上海广州深圳";
		server.Register(Taken);
		var proposed = server.Connect().Register(Taken).Nickname;
		// A suggestion that merely appended a digit to a name filling the field would be cut back
		// to the taken name. The difference must therefore lie within MaxWidth.
		Assert.NotEqual(Taken, CheckCodingFormat.Cut(proposed, CheckCodingFormat.CodingType.Wide, PlayerName.MaxWidth));
	}

	[Fact]
	public void Registering_twice_on_one_connection_creates_only_one_player()
	{
		var client = server.Connect();
		client.Register("Ana");
		var (id, token) = (client.Id, client.Token);

		// The second request must leave the connection with the player it already has, so neither
		// the id nor the token may change.
		client.Register("Ana");

		Assert.Equal((id, token), (client.Id, client.Token));
	}

	[Theory]
	[InlineData(true)]
	[InlineData(false)]
	public void Losing_the_connection_during_registration_makes_the_player_name_available_again(bool serverNotices)
	{
		var firstClient = server.Connect();
		// The profile isn't loaded, so the registration stays incomplete. Until the connection is
		// lost, the name is reserved all the same.
		firstClient.Register("Ana");
		Assert.Equal(E_LOGIN_ERROR.LeNeedNickname, server.Connect().Register("Ana").Error);
		if (serverNotices)
			firstClient.Pipe.Dispose();
		// A closed connection frees the name within a second. If the client merely falls silent,
		// the server needs about half a minute to give it up.
		server.Wait(serverNotices ? 1 : 31);

		var secondClient = server.Register("Ana");

		Assert.Equal("Ana", secondClient.LoadProfile().BasicData.Nickname);
		Assert.Equal(E_LOGIN_STATES.LsLoginFailed, server.Connect().Login(firstClient.Token).State);
		// The second registration was completed, so the same loss of connection must not free the
		// name this time.
		secondClient.Pipe.Dispose();
		server.Wait(31);
		Assert.Equal(E_LOGIN_ERROR.LeNeedNickname, server.Connect().Register("Ana").Error);
	}

	[Fact]
	public void Logging_in_on_a_second_device_logs_out_the_first()
	{
		var first = server.Register("Ana");
		first.DiscardMessages();

		var second = server.Connect();
		second.Login(first.Token);
		first.Take<ReloginMsg>();

		// The first device may keep its connection, but its request for the profile stays
		// unanswered. The reply to the heartbeat shows that the server still reads its messages.
		first.Send(new LoadProfileMsg());
		first.Send(new HeartBeat());
		Assert.IsType<HeartBeatBack>(Assert.Single(first.ReceiveMessages()));
		Assert.Equal(PipeState.Open, first.Pipe.State);
	}

	[Fact]
	public void Logging_in_a_second_player_on_a_connection_closes_the_connection()
	{
		ServerClient ana = server.Register("Ana"), bob = server.Register("Bob");
		// Bob leaves first, so Online can be empty at the end only if Ana was removed and Bob was
		// not logged in through her connection.
		bob.Pipe.Dispose();
		server.Step();

		ana.Send(new LoginMsg { Type = "Velmora", DeviceToken = bob.Token });
		ana.DiscardMessages();

		Assert.Equal(PipeState.Closed, ana.Pipe.State);
		Assert.Empty(server.Host.World.Online);
		Assert.Equal(bob.Id, server.LoginAgain(bob).Id);
	}

	[Fact]
	public void Clients_cannot_recover_a_lost_account_key_from_the_server()
	{
		Assert.Null(server.Host.RecoverAccountKey(""));
		var ana = server.Register("Ana");
		server.Wait(2);
		// This registration is never completed, because the client doesn't load the profile.
		server.Connect().Register("Bea");

		foreach (var guess in new[] { "", "Ana", $"{ana.Id}", new string('0', ana.Token.Length) })
		{
			var answer = server.Connect().Login(guess);
			Assert.Equal((E_LOGIN_STATES.LsLoginFailed, ""), (answer.State, answer.DeviceToken));
		}

		Assert.Equal(ana.Token, server.Host.RecoverAccountKey(ana.Token));
		// This key differs from Ana's token but opens her account. Bea registered later, yet she
		// is passed over because her registration was never completed.
		var key = server.Host.RecoverAccountKey("");
		Assert.NotEqual(ana.Token, key);
		Assert.Equal(ana.Id, server.Connect().Login(key!).Id);
	}

	[Fact]
	public void Clients_receive_no_player_data_before_they_log_in()
	{
		var client = server.Connect();

		client.Send(new LoadProfileMsg());
		// The mask asks for every field, and still no message comes back, not even an error.
		client.Send(new RequestPlayerDataMsg { Ids = { 100001 }, RequestMask = uint.MaxValue });

		Assert.Empty(client.ReceiveMessages());
	}
}
