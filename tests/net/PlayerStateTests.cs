/*
 * Checks how the client's stored state reacts to server messages, disconnects and profile updates.
 * Tests that need a running game create a HeadlessClient first, then pass messages straight to
 * DataCenter, Game or the dispatcher and read the resulting state. Where the client's own requests
 * matter, TutorialServer connects the client through the memory network and decodes what it sends.
 * The state is reached through singletons, so the order of messages within a test is part of what
 * it checks.
 */
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Net;

public class PlayerStateTests
{
	static DataCenter State => DataCenter.Instance;

	[Fact]
	public void The_client_only_sends_tutorial_progress_after_receiving_the_servers_version()
	{
		var server = new TutorialServer();
		using var game = server.Game;
		// Without the server's version, nothing is sent. The 0 saved here for entry 0 also must
		// not replace the server's 5 later.
		State.Login.SaveTutorialProgress(0, 0);
		State.Login.SaveTutorialProgress(3, 1);
		Assert.Empty(server.ReceivedProgress);

		State.ReciveMessage(new TutorialMsg { TutorialInfo = "0:5," });
		State.Login.SaveTutorialProgress(3, 1);
		State.Login.SaveTutorialProgress(4, 2);
		// Each message carries the whole progress, not just the changed entry, and entries have
		// the form "key:value,".
		Assert.Equal(["0:5,3:1,", "0:5,3:1,4:2,"], server.ReceivedProgress);
	}

	/// <summary>
	/// An entry only counts with its closing comma, so "0:7" leaves the default of -1. In the last
	/// text, "x:1" has no numeric key and "5" has no value, and of the two entries for 0 the later
	/// one wins, which gives 4.
	/// </summary>
	[Theory]
	[InlineData("0:7,", 7)]
	[InlineData("0:7", -1)]
	[InlineData("x:1,0:3,0:4,5,", 4)]
	public void Invalid_entries_in_the_saved_tutorial_progress_are_ignored(string text, int expectedProgress)
	{
		using var game = new HeadlessClient();
		State.Login.DealTutorialMsg(text);
		Assert.Equal(expectedProgress, State.Login.TryGetTutorialProgress(0, -1));
	}

	[Fact]
	public void New_stadiums_are_unlocked_before_the_hub_announces_them_together()
	{
		using var game = new HeadlessClient();
		// PreStaNum keeps the announced stadium at 1 while the maximum rises to 3, so that a
		// single announcement can cover stadiums 2 and 3.
		State.ReciveMessage(new LoadStadiumsMsg { PreStaNum = 1, MaxStaNum = 1 });
		State.ReciveMessage(new LoadStadiumsMsg { PreStaNum = 1, MaxStaNum = 2 });
		State.ReciveMessage(new LoadStadiumsMsg { PreStaNum = 1, MaxStaNum = 3 });
		Assert.Equal((1, 3), (State.AnnouncedStadium, State.UnlockedMaxStaNum));

		State.MarkStadiumAnnounced();
		// The server's answer to an earlier request must not announce the stadiums again.
		State.ReciveMessage(new LoadStadiumsMsg { PreStaNum = 1, MaxStaNum = 3 });
		// The message still names stadium 1 as the previous one, but the announced stadium must
		// not fall back from 3.
		Assert.Equal((3, 3), (State.AnnouncedStadium, State.UnlockedMaxStaNum));

		// If the server sends no previous stadium, the client must not announce a new one.
		State.ReciveMessage(new LoadStadiumsMsg { MaxStaNum = 4 });
		// An unset number is 0 in protobuf. The announced stadium follows the new maximum of 4
		// instead of dropping to 0.
		Assert.Equal((4, 4), (State.AnnouncedStadium, State.UnlockedMaxStaNum));
	}

	[Fact]
	public void A_players_fatigue_after_a_round_depends_on_their_effort_and_endurance()
	{
		using var game = new HeadlessClient();
		var (_, robot) = game.AddPlayers(robot: true);
		var tuning = GameConfigurations.Instance;
		tuning.SetMyGlobalConfig("Global_TiredValueMax", 100f);
		tuning.SetMyBaseConfig("Stat_MaxEndurance", 100f);
		tuning.SetMyConfig("Stat_Endurance", 40);
		State.SetOpponent(robot.Profile);
		robot.Profile.BasicData.Attributes = new() { Endurance = 31 };
		State.AllStadiumsData.Stadiums.Add(new StadiumItem { Id = 1, EnduranceNeeded = 20 });

		// After the first round, both players have a tiredness of 10.
		PlayRound(10 / 1.8f, 10 / 0.9f);
		Assert.Equal((10, 10), (State.MyTiredValue, State.OppTiredValue));
		PlayRound(20, 20);
		// With these settings, effort counts 1.8 times for the player and 0.9 times for the
		// opponent: 10 + 20 * 1.8 = 46 and 10 + 20 * 0.9 = 28. Float arithmetic needs the
		// tolerance of AreClose.
		Assert.Equal((46, 28), (State.MyTiredValue, State.OppTiredValue), AreClose);

		// If the stadium data is missing or the maximum tiredness is 0, the result must still be a valid number.
		State.AllStadiumsData.Stadiums.Clear();
		tuning.SetMyGlobalConfig("Global_TiredValueMax", 0f);
		tuning.SetMyBaseConfig("Stat_MaxEndurance", 0f);
		// Dividing by a maximum of 0 would give NaN or infinity, and NaN would spread to every
		// later sum. Both values must be 0 instead.
		PlayRound(1, 1);
		Assert.Equal((0, 0), (State.MyTiredValue, State.OppTiredValue));

		static void PlayRound(float myEffort, float opponentEffort)
		{
			State.AddMyTiredness(myEffort);
			State.AddOppTiredness(opponentEffort);
			State.ReciveMessage(new RoundFinishedMsg());
		}

		static bool AreClose((float, float) a, (float, float) b) =>
			Math.Abs(a.Item1 - b.Item1) < 0.01f && Math.Abs(a.Item2 - b.Item2) < 0.01f;
	}

	[Fact]
	public void Messages_that_arrive_after_a_disconnect_cause_no_errors()
	{
		using var game = new HeadlessClient();
		State.Disconnect();
		// Many of these messages are empty. Protobuf returns null for an unset message field, so
		// the handlers have to cope with missing content as well as with missing session data.
		IMessage[] messages =
		[
			new MyClubDataMsg { Members = { new ClubMemberRecord() } }, new ExitClubMsg { Succeeded = true }, new KickOutClubMemberMsg(),
			new DissolveClubMsg { Succeeded = true }, new GainClubMatchFansMsg { Fans = 1 }, new JoinClubRequestMsg(), new AllJoinClubRequestsMsg(),
			new UserTaskInfo { AllTask = { new UserTask { TaskId = 1, TaskIndex = 1 } } }, new RoundFinishedMsg(), new StartGameMsg(),
			new PushPlayerDataMsg(), new PushPlayerDataMsg { Data = new() { Id = 9, Nickname = "Tilda" }, PushMask = 1 },
			new LeagueGroupChangedMsg(), new LeagueSettledMsg(), new GetLeagueReward(), new GetGamblingsMsg(), new LoadProfileMsg(),
		];
		foreach (var message in messages)
		{
			// Disconnecting before each message keeps data stored by the previous one from hiding
			// an error.
			State.Disconnect();
			State.ReciveMessage(message);
		}
		// Several disconnects follow the message with this name, so the opponent's data has to
		// survive them.
		Assert.Equal("Tilda", State.OppPlayerMsg!.BasicData.Nickname);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_disconnect_clears_the_session_data()
	{
		var server = new TutorialServer();
		using var game = server.Game;
		ProfilerManager.Instance.HaveGetMyProfile = true;
		State.ReciveMessage(new GetGamblingsMsg());
		State.ReciveMessage(new VipRecordMsg { Exp = 9 });
		State.ReciveMessage(new UserTaskInfo { AllTask = { new UserTask { RemainTime = 60 } } });
		State.Login.GetClubSimpleInfo(7);
		State.Login.GetClubSimpleInfo(7);
		// The second call sends nothing, because a request for club 7 is already pending.
		Assert.Single(server.Receive<ClubSimpleMsg>());

		State.Disconnect();
		Assert.Equal((null, null, null), (State.Login.crtGamblingMsg, State.Login.vipRecordMsg, State.Login.userTaskInfo));
		// The request for the club was lost with the connection, so the client has to send it again.
		State.Login.GetClubSimpleInfo(7);
		// Receive has consumed the first request, so the single message found here is a new one.
		// The pipe itself is still open, as State.Disconnect is called directly.
		Assert.Single(server.Receive<ClubSimpleMsg>());
	}

	/// <summary>Puts the local player into a club with one other member.</summary>
	static void EnterClub(ClubJobPos ownPosition)
	{
		// The login's Id has to equal the first member's UserId, because that record holds the
		// local player's position.
		State.SetLoginMsg(new() { Id = 5 });
		State.ReciveMessage(new MyClubDataMsg
		{
			State = ClubState.HaveClub,
			Club = new() { ClubId = 1, ClubName = "Tin Boats" },
			Members = { new ClubMemberRecord { UserId = 5, JobPos = ownPosition }, new ClubMemberRecord { UserId = 7 } },
		});
	}

	[Fact]
	public void A_former_club_president_is_no_longer_notified_of_applications()
	{
		using var game = new HeadlessClient();
		EnterClub(ClubJobPos.Cdr);
		State.ReciveMessage(new JoinClubRequestMsg { UserId = 9 });
		Assert.True(State.Login.HasClubNews);
		// The new club data lowers the player's position, which must also remove the news caused
		// by the pending application.
		EnterClub(ClubJobPos.NormalMember);
		Assert.False(State.Login.HasClubNews);
	}

	[Fact]
	public void Club_changes_are_applied_even_if_their_messages_have_no_success_flag()
	{
		using var game = new HeadlessClient();
		EnterClub(ClubJobPos.ViceCdr);
		State.ReciveMessage(new ClubChangeNameMsg { Name = "Tin Drums" });
		State.ReciveMessage(new ClubChangeBaseSetMsg { NoticeBoard = new() { NoticeBoard = "Louder!" } });
		Assert.Equal(("Tin Drums", "Louder!"), (State.Login.myClubDataMsg!.Club.ClubName, State.Login.myClubDataMsg.Club.NoticeBoard));

		// Clears the news left by the earlier changes, so that the next assertions only see the
		// effect of the position messages.
		State.Login.MarkClubSeen();
		// JobPos is unset here and in member 7's record, so both have the default value and
		// nothing changes.
		State.ReciveMessage(new ClubChangeJobPos { UserId = 7 });
		Assert.False(State.Login.HasClubNews, "the member already had this position, so the change was refused");
		State.ReciveMessage(new ClubChangeJobPos { UserId = 7, JobPos = ClubJobPos.ViceCdr });
		Assert.True(State.Login.HasClubNews);

		State.ReciveMessage(new JoinClubMsg { UserId = 8 });
		State.ReciveMessage(new ExitClubMsg { UserId = 8 });
		// The recorder is never cleared, so these counts cover the whole test and not only the two
		// messages above.
		Assert.Equal((1, 2), (game.CountReceived(OPCODE_GAME.MsgHavaNewMember), game.CountReceived(OPCODE_GAME.MsgMemberExit)));
		// Only member 8 has left. The local player has Id 5 and must stay in the club.
		Assert.True(State.Login.IsInClub);
	}

	[Fact]
	public void Arrows_show_whether_the_players_league_place_has_improved()
	{
		using var game = new HeadlessClient();
		SetLeaguePlace(5);
		// The first place has nothing to be compared with, so neither arrow is shown. Afterwards a
		// smaller number is an improvement: 5 to 2 points up, 2 to 6 points down.
		Assert.Equal((false, false), (State.Login.showUpArrow, State.Login.showDownArrow));
		SetLeaguePlace(2);
		Assert.Equal((true, false), (State.Login.showUpArrow, State.Login.showDownArrow));
		SetLeaguePlace(6);
		Assert.Equal((false, true), (State.Login.showUpArrow, State.Login.showDownArrow));
		// The last result still holds place 5 from the first message, although place 2 arrived in
		// between.
		Assert.Equal(5, State.Login.lastResultDataList.Single().Place);

		static void SetLeaguePlace(int place) => MessageDispatcher.Instance.DispatchMessage(
			new LeagueGroupMsg { CurrentPlace = place, Players = { new LeagueSameOfGroupPlayerData { Place = place } } });
	}

	/// <summary>
	/// Place 4 lies in both reward ranges, 1 to 5 and 4 to 6, and gets the second one's reward.
	/// Place 9 lies in neither and gets the consolation of 9. League 2 has no ranges and level 0
	/// has no league, so both also end at a consolation, even for place 1.
	/// </summary>
	[Theory]
	[InlineData(1, 4, 2)]
	[InlineData(1, 9, 9)]
	[InlineData(2, 4, 9)]
	[InlineData(0, 1, 9)]
	public void League_rewards_depend_on_the_players_place(int level, int place, int expectedCount)
	{
		using var game = new HeadlessClient();
		var lowerLeague = new LeagueData { LeagueLv = 1, Consolation = { new LeagueRewardContent { Count = 9 } } };
		lowerLeague.Rewards.Add(new LeagueRewardData { StartPos = 1, EndPos = 5, Content = { new LeagueRewardContent { Count = 1 } } });
		lowerLeague.Rewards.Add(new LeagueRewardData { StartPos = 4, EndPos = 6, Content = { new LeagueRewardContent { Count = 2 } } });
		var higherLeague = new LeagueData { LeagueLv = 2, Consolation = { new LeagueRewardContent { Count = 9 } } };
		State.ReciveMessage(new LeagueConfigsMsg { Configs = { lowerLeague, higherLeague } });

		Assert.Equal(expectedCount, State.Login.GetRewardId(level, place).Single().Count);
	}

	[Fact]
	public void A_profile_update_only_changes_the_fields_in_its_mask()
	{
		LoadProfileMsg profile = new();
		var all = new PlayerData
		{
			Id = 4,
			Nickname = "Ana",
			Fans = 10,
			IsRobot = true,
			RobotGrade = 3,
			FacebookId = 5,
			PingLevel = E_PING_LEVEL.Epl3
		};
		// The Id is copied even with an empty mask, but it isn't reported as a change. The
		// nickname keeps protobuf's default, an empty string.
		Assert.Empty(profile.SetPlayerData(all, 0));
		Assert.Equal((4u, ""), (profile.BasicData.Id, profile.BasicData.Nickname));

		PLAYER_DATA[] expected = [PLAYER_DATA.PpNickname, PLAYER_DATA.PpEquipments, PLAYER_DATA.PpFacebookid, PLAYER_DATA.PpFans,
			PLAYER_DATA.PpIsRobot, PLAYER_DATA.PpPingLevel];
		Assert.Equal(expected, profile.SetPlayerData(all, uint.MaxValue));
		// Applying the same data again still reports equipment and Facebook ID, while the other
		// fields are only reported when their value differs.
		Assert.Equal([PLAYER_DATA.PpEquipments, PLAYER_DATA.PpFacebookid], profile.SetPlayerData(all, uint.MaxValue));

		all.RobotGrade = 9;
		// Each field's bit is 1 shifted by its PLAYER_DATA value. The bit for IsRobot also copies
		// RobotGrade, but a new grade alone isn't reported.
		Assert.Empty(profile.SetPlayerData(all, 1 << (int)PLAYER_DATA.PpIsRobot));
		Assert.Equal(9u, profile.BasicData.RobotGrade);
	}

	[Fact]
	public void The_client_gets_all_item_IDs_from_the_server()
	{
		using var game = new HeadlessClient();
		var items = ECSIndexHelper.Instance;
		// Before the server's table arrives, lookups answer -1 instead of throwing.
		Assert.Equal((-1, -1), (items.GetSecondIndex(5), items.GetCoinGlobalId()));
		Game.Instance.ReciveMessage(Table((5, ECSIndexes.Types.IndexType.Coin, 0), (6, ECSIndexes.Types.IndexType.ChestDrop, 1203),
			(7, ECSIndexes.Types.IndexType.Coin, 0)));
		// Items 5 and 7 are both coins, and the first one in the table becomes the coin's global
		// ID.
		Assert.Equal((1203, 6, 5),
			(items.GetSecondIndex(6), items.GetGlobalIdBySecondId(ECSIndexes.Types.IndexType.ChestDrop, 1203), items.GetCoinGlobalId()));
		Game.Instance.ReciveMessage(Table((8, ECSIndexes.Types.IndexType.Coin, 0)));
		// The second table replaces the first, so item 6 is unknown again. The coin's ID stays 5,
		// although the new table lists coin 8.
		Assert.Equal((-1, 5), (items.GetSecondIndex(6), items.GetCoinGlobalId()));

		static ECSIndexes Table(params (uint Id, ECSIndexes.Types.IndexType Type, uint Index)[] entries) => new()
		{
			Indexes = { entries.Select(e => new ECSIndexes.Types.secondIndex { GlobalId = e.Id, IndexType = e.Type, Index = e.Index }) },
		};
	}

	/// <summary>A game server that only receives messages, such as the player's tutorial progress.</summary>
	sealed class TutorialServer
	{
		readonly Base.IPipe pipe;
		readonly byte[] buffer = new byte[1 << 16];
		int head, end;

		public HeadlessClient Game { get; } = new();

		public TutorialServer()
		{
			// The listener must exist before the client connects, and the connection only opens
			// while frames run. Accept is therefore called after Until.
			var listener = Game.Network.Listen("", 0);
			Connection.Instance.ConnectGameServer("127.0.0.1", listener.Port);
			Game.Until(() => Connection.Instance.IsConnected);
			pipe = listener.Accept()!;
		}

		public IEnumerable<string> ReceivedProgress => Receive<TutorialMsg>().Select(m => m.TutorialInfo);

		/// <summary>
		/// Reads what has arrived since the last call and returns the messages of one type.
		/// Messages of other types are lost, so each call, including one through ReceivedProgress,
		/// uses up what was received. An incomplete frame stays in the buffer for the next call.
		/// </summary>
		public IEnumerable<T> Receive<T>()
		{
			end += pipe.Read(buffer.AsSpan(end));
			return Coder.DecodeMessage(buffer, ref head, ref end).OfType<T>();
		}
	}
}
