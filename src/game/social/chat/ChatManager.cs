using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Stores the messages of the world chat and the club chat, including challenges to a match. The server also sends back the player's own
/// messages.
/// </summary>
public sealed class ChatManager : Singleton<ChatManager>, IGameMessageReceiver
{
	/// <summary>The maximum number of messages that are stored per chat channel.</summary>
	const int MaxMessages = 101;

	/// <summary>The world chat channel for players from countries without their own channel.</summary>
	const long OtherChannel = 100000;

	readonly List<IHaveSendTime> worldMessages = [], clubMessages = [];
	Dictionary<string, long> channelsByCountry = [];
	bool channelActive = true;

	/// <summary>The club whose messages are stored.</summary>
	uint clubId;

	Timer? refreshTimer;

	/// <summary>The chat channel that the player opened last.</summary>
	public ChatType MainChatType { get; set; } = ChatType.World;

	public IHaveSendTime? LastWorldMsg { get; private set; }

	public IHaveSendTime? LastClubMsg { get; private set; }

	/// <summary>How many challenges the player can still post in the world chat, or null if the server hasn't sent this number.</summary>
	public PlayerInviteFightInfo? inviteFightInfo { get; private set; }

	/// <summary>
	/// How long the player must wait until they can post the full number of challenges in the world chat again, in seconds.
	/// </summary>
	public double timeToRefresh => refreshTimer is { isDone: false } timer ? Math.Max(0, timer.GetTimeRemaining()) : 0;

	static PlayerData? Me => DataCenter.Instance.MyPlayerMsg?.BasicData;

	/// <summary>Returns all messages of a chat channel, oldest first.</summary>
	public IEnumerable<IHaveSendTime> GetAllMsg(ChatType channel) =>
		(channel == ChatType.World ? worldMessages : clubMessages).OrderBy(static m => m.SendTime);

	/// <summary>Deletes the club chat after the player has left the club.</summary>
	public void ClearClubMsg()
	{
		clubMessages.Clear();
		(LastClubMsg, MainChatType, clubId) = (null, ChatType.World, 0);
		UpdateFriendToast();
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgConnected }:
				worldMessages.Clear();
				clubMessages.Clear();
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgConnectShutdown } or ChallengeMsg or ChallengeCanceledMsg:
				UpdateFriendToast();
				break;
			case CancelChallengeMsg:
				UpdateFriendToast(inviterLeft: true);
				break;
			case StartGameMsg:
				if (DataCenter.Instance.OppPlayerMsg?.BasicData is { IsRobot: false } person)
					lastOpponent = person.Id;
				UpdateFriendToast();
				break;
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgLoadServerConfig }:
				ReadChannels();
				break;
			case ChatMsg line when Me != null && CanReceiveWorld(line.Nation):
				Add(worldMessages, LastWorldMsg = line);
				break;
			case MyClubDataMsg own:
				// Delete the chat of the old club if the player has changed clubs while they were disconnected.
				if (clubId != 0 && clubId != (own.Club?.ClubId ?? 0))
					ClearClubMsg();
				clubId = own.Club?.ClubId ?? 0;
				break;
			case ClubChatMsg or ClubChatSysMsg:
				Add(clubMessages, LastClubMsg = (IHaveSendTime)message);
				break;
			case InitChatMsg history:
				worldMessages.AddRange(history.ChatMsgList.Where(m => CanReceiveWorld(m.Nation)));
				worldMessages.AddRange(history.InviteFightList.Where(m => CanReceiveWorld(m.InviterNation)));
				LastWorldMsg = GetAllMsg(ChatType.World).LastOrDefault() ?? LastWorldMsg;
				break;
			case ClubChatInitMsg history:
				// Open the chat window with the club chat if the player is in a club.
				if (LastClubMsg == null)
					MainChatType = ChatType.Club;
				clubMessages.AddRange([.. history.ChatList, .. history.ChatSysList, .. history.InviteFightList]);
				LastClubMsg = GetAllMsg(ChatType.Club).LastOrDefault() ?? LastClubMsg;
				break;
			case InviteFightMsg invite:
				HandleChallenge(invite);
				break;
			case PlayerInviteFightInfo info:
				inviteFightInfo = info;
				ScheduleRefill();
				break;
			case ResetPlayerInviteFightInfo refilled when inviteFightInfo is { } info:
				(info.RemainTimes, info.TimeToRefresh) = (refilled.RemainTimes, refilled.TimeToRefresh);
				// The first challenge that the player posts starts the countdown until they get all their challenges back. Later challenges
				// don't restart the countdown.
				if (info.RemainTimes == info.InviteFightTotalTimes - 1 || refreshTimer is null or { isDone: true })
					ScheduleRefill();
				break;
			case AdsAddInviteFightTime refilled when inviteFightInfo is { } info:
				info.AdsRemainTime = refilled.CurrentTimes;
				break;
		}
	}

	/// <summary>
	/// Adds a message to the chat. If there are too many, removes the oldest ones, but never unfinished challenges or the player's latest
	/// challenge.
	/// </summary>
	void Add(List<IHaveSendTime> list, IHaveSendTime line)
	{
		list.Add(line);
		var last = LastFight;
		while (list.Where(CanRemove).ToList() is { Count: > MaxMessages } lines)
			list.Remove(lines.MinBy(static m => m.SendTime)!);

		bool CanRemove(IHaveSendTime m) =>
			m != last && m is not InviteFightMsg { InviteFightGameState.FightPhase: < InviteFightPhase.InviterGiveUp or InviteFightPhase.Fighting };
	}

	// Separate channels for groups of countries

	public bool CanReceiveWorld(string nation) => !channelActive || Me == null || ChannelOf(Me.Nation) == ChannelOf(nation);

	long ChannelOf(string nation) => channelsByCountry.GetValueOrDefault(nation, OtherChannel);

	void ReadChannels()
	{
		channelActive = Application.TryGetConfigValue("enable_chat_channel", out bool active) && active;
		Application.TryGetConfigValue("chat_channel", out object? map);
		channelsByCountry = (map as Dictionary<string, object> ?? [])
			.ToDictionary(static p => p.Key, static p => Convert.ToInt64(p.Value, CultureInfo.InvariantCulture));
	}

	// Challenges

	/// <summary>
	/// The last challenge to a match that the player has posted or accepted. Can also be a rematch request to the player.
	/// </summary>
	public InviteFightMsg? LastFight => MyFights.MaxBy(static f => f.SendTime);

	IEnumerable<InviteFightMsg> MyFights => worldMessages.Concat(clubMessages).OfType<InviteFightMsg>()
		.Where(static f => f.InviterId == DataCenter.Instance.MyId || f.ResponseUserId == DataCenter.Instance.MyId);

	/// <summary>Returns the last challenge to a match between the player and this opponent, or null if there is none.</summary>
	public InviteFightMsg? LastFightAgainst(uint opponent) => MyFights.Where(f => OpponentOf(f) == opponent).MaxBy(static f => f.SendTime);

	/// <summary>The latest challenge to a match that another player has posted and no one has accepted yet.</summary>
	public InviteFightMsg? OpenChallenge => worldMessages.Concat(clubMessages).OfType<InviteFightMsg>()
		.Where(static f => f.InviterId != DataCenter.Instance.MyId && f.InviteFightGameState?.FightPhase == InviteFightPhase.Invite)
		.MaxBy(static f => f.SendTime);

	// Methods for match invitations from friends and for rematch requests from the last opponent

	uint lastOpponent;
	string refusedChallenge = "";

	InviteFightMsg? FriendsChallenge => OpenChallenge is { } challenge && challenge.MessageId != refusedChallenge
		&& (challenge.InviterId == lastOpponent || LastFight is { } last && challenge.InviterId == OpponentOf(last)) ? challenge : null;

	/// <summary>How long after a friend's invitation no other windows should open, in seconds.</summary>
	const float RecentInvitationTime = 10;

	float lastInvitationTime = float.NegativeInfinity;

	/// <summary>
	/// Whether a friend is inviting the player to a match or has just done so. Don't open other windows during that time.
	/// </summary>
	public bool HasFriendInvitation => FriendInvitationText.Length > 0 || Clock.Now < lastInvitationTime + RecentInvitationTime;

	/// <summary>Updates the notification about a friend's invitation to a match.</summary>
	void UpdateFriendToast(bool inviterLeft = false)
	{
		if (FriendToast.IsOpen)
			lastInvitationTime = Clock.Now;
		FriendToast.Refresh(inviterLeft);
	}

	/// <summary>The text of a friend's invitation to a match, or an empty string if there is no invitation.</summary>
	public string FriendInvitationText => DataCenter.Instance is { InviterName: { Length: > 0 } name } data
		? TextManager.Instance.Fill(data.IsInviterSearching ? "TXT_Match_Looks" : "TXT_Match_WantsAgain", name)
		: FriendsChallenge is { } challenge ? HubChat.DescribeChallenge(challenge) : "";

	public void JoinFriend()
	{
		if (DataCenter.Instance.InviterName is { Length: > 0 } name)
		{
			if (Game.Instance.GameType == GAME_TYPE.GAME_PVE && PVEServer.Instance.LosesProgressOnLeave)
				AskToLeaveCareer(name);
			else
				HubMatch.JoinFriend(name);
		}
		else if (FriendsChallenge is { } challenge)
			AcceptChallenge(challenge);
	}

	/// <summary>Warns the player that accepting a friend's invitation ends their career level.</summary>
	static void AskToLeaveCareer(string friend)
	{
		var texts = TextManager.Instance;
		Win_PromptBox.Open(texts["TXT_PVE_GiveUpPrice"], texts[Texts.Play], texts[Texts.Cancel], answer =>
		{
			if (answer != Win_PromptBox.ActionType.Confirm)
				return;
			if (DataCenter.Instance.InviterName == friend)
				HubMatch.JoinFriend(friend);
			else
				MessageBox.ShowAlertBox(texts.Fill("TXT_Match_Gone", friend));
		});
	}

	public void RefuseFriend()
	{
		if (DataCenter.Instance.InviterName.Length == 0)
		{
			// If the player declines a rematch, tell the opponent, who is waiting for an answer. Don't reply to challenges that anyone can
			// accept.
			if (FriendsChallenge is { ResponseUserId: not 0 } rematch)
				Answer(rematch, InviteFightPhase.InviterGiveUp);
			refusedChallenge = FriendsChallenge?.MessageId ?? "";
		}
		// Don't decline a friend's invitation during matchmaking, because the message would also cancel the player's own search.
		else if (ViewManager.Instance.CurrentViewID != ViewID.MatchView || Tutorial.IsPracticeMatch)
			Game.Instance.SendExternalMsg(new CancelChallengeMsg { Default = DataCenter.Instance.InviterName });
		DataCenter.Instance.DismissInvitation();
		UpdateFriendToast();
	}

	/// <summary>Returns whether the player can still post a challenge in this chat channel.</summary>
	public static bool CanChallenge(ChatType channel) => channel != ChatType.World || Me?.InviteFightRemainTimes != 0;

	/// <summary>Posts a challenge to a match in a chat channel.</summary>
	public static bool Challenge(ChatType channel, string text, int rounds, bool wind, bool skills)
	{
		if (!CanChallenge(channel))
			return false;
		Send(new()
		{
			Declaration = text,
			RoundCount = rounds,
			WindIsHave = wind,
			SkilIsHave = skills,
			IsClubFight = channel != ChatType.World,
		});
		return true;
	}

	static void Send(InviteFightMsg challenge)
	{
		var data = DataCenter.Instance;
		challenge.InviterId = data.MyId;
		challenge.InviterLeagueLv = (uint)data.Login.playerLeagueLevel;
		challenge.InviterClubName = data.Login.myClubDataMsg?.Club?.ClubName ?? "";
		challenge.InviteFightGameState = new();
		challenge.Appearances = HeadSculpture.Instance?.GetMyAppearanceData();
		Game.Instance.SendExternalMsg(challenge);
	}

	/// <summary>Asks the server to accept another player's challenge.</summary>
	public static void AcceptChallenge(InviteFightMsg fight)
	{
		Instance.requestedChallenge = fight.MessageId;
		var data = DataCenter.Instance;
		Game.Instance.SendExternalMsg(new InviteFightMsg(fight)
		{
			InviteFightGameState = new() { FightPhase = InviteFightPhase.RequestFight },
			ResponseUserId = data.MyId,
			ResponerClubName = data.Login.myClubDataMsg?.Club?.ClubName ?? "",
			ChallengeAppearances = HeadSculpture.Instance?.GetMyAppearanceData(),
			InviterHeadIcon = data.MyPlayerMsg?.BasicData?.HeadIcon ?? "",
		});
	}

	/// <summary>Returns the ID of the player's opponent in a friendly match.</summary>
	public static uint OpponentOf(InviteFightMsg fight) => fight.InviterId == DataCenter.Instance.MyId ? fight.ResponseUserId : fight.InviterId;

	/// <summary>
	/// Asks the last opponent for a rematch with the same rules. The match starts when the opponent accepts or also asks for a rematch.
	/// </summary>
	public static void RequestRematch(InviteFightMsg last) => Send(new()
	{
		ResponseUserId = OpponentOf(last),
		Declaration = TextManager.Instance["TXT_Rematch"],
		RoundCount = last.RoundCount,
		WindIsHave = last.WindIsHave,
		SkilIsHave = last.SkilIsHave,
		IsClubFight = last.IsClubFight,
	});

	/// <summary>Returns the rematch request that a player has sent, or null if there is none.</summary>
	public InviteFightMsg? PendingRematch(uint inviter) => worldMessages.Concat(clubMessages).OfType<InviteFightMsg>()
		.FirstOrDefault(f => f.InviterId == inviter && f is { ResponseUserId: not 0, InviteFightGameState.FightPhase: InviteFightPhase.Invite });

	/// <summary>
	/// Confirms or cancels the match after another player has accepted the local player's challenge. Also declines rematch requests.
	/// </summary>
	public static void Answer(InviteFightMsg challenge, InviteFightPhase phase)
	{
		// Block all input until the server responds, so that the player can't leave before the match starts.
		if (phase == InviteFightPhase.InviterConfirmed)
		{
			Instance.startingChallenge = challenge.MessageId;
			ViewManager.Instance.OpenCircleLoadingWindow();
		}
		Game.Instance.SendExternalMsg(new InviteFightMsg(challenge) { InviteFightGameState = new() { FightPhase = phase } });
	}

	/// <summary>The ID of the challenge whose match is about to start.</summary>
	string startingChallenge = "";

	/// <summary>The ID of the challenge that the player wants to accept, until the server responds.</summary>
	string requestedChallenge = "";

	void HandleChallenge(InviteFightMsg invite)
	{
		if (startingChallenge.Length > 0 && invite.MessageId == startingChallenge)
		{
			startingChallenge = "";
			ViewManager.Instance.CloseCircleLoadingWindow();
		}
		if (!invite.Sucess)
			return;
		// Players who have left their club can still receive updates to its challenges. Show these updates in the world chat. Otherwise,
		// they would appear in the chat of the player's next club.
		var isClubChallenge = invite.IsClubFight && clubId != 0;
		// If the challenge is already in the chat, update its message instead of adding another one.
		var list = isClubChallenge ? clubMessages : worldMessages;
		if (list.FindIndex(m => m is InviteFightMsg old && old.MessageId == invite.MessageId) is >= 0 and var index)
			list[index] = invite;
		else if (invite.IsClubFight || CanReceiveWorld(invite.InviterNation))
			Add(list, invite);
		if (isClubChallenge)
			LastClubMsg = invite;
		else if (CanReceiveWorld(invite.InviterNation))
			LastWorldMsg = invite;

		UpdateFriendToast();
		var phase = invite.InviteFightGameState?.FightPhase;
		if (invite.InviterId == DataCenter.Instance.MyId)
		{
			if (phase == InviteFightPhase.WaitInviterConfirm && !IsInMatch)
				FightToast.ShowFightToast(invite);
			else
				FightToast.Withdraw(invite);
		}
		else if (phase == InviteFightPhase.WaitInviterConfirm && invite.ResponseUserId == DataCenter.Instance.MyId)
			BlockWindow.Show(invite.MessageId, invite.InviterName);
		else if (phase == InviteFightPhase.AbnormalExit)
		{
			var waiting = BlockWindow.Instacne is { } window && window.WaitId == invite.MessageId ? window : null;
			if ((waiting != null || requestedChallenge == invite.MessageId) && FailureText(invite) is { Length: > 0 } reason)
				MessageBox.ShowAlertBox(reason);
			waiting?.Close();
		}
		if (requestedChallenge == invite.MessageId)
			requestedChallenge = "";
	}

	/// <summary>Whether the player is in a match, where they can't respond to challenges.</summary>
	static bool IsInMatch =>
		ViewManager.Instance is { CurrentWidgetID: WidgetID.GW_Emotion or WidgetID.ScoreBoard, CurrentViewID: not ViewID.ResultView };

	/// <summary>Returns the text that explains why a challenge or a friendly match couldn't start.</summary>
	public static string FailureText(InviteFightMsg invite) => invite.Error switch
	{
		// No one had accepted the challenge yet.
		InviteFightError.InviterIsMatching when invite.ResponerName.Length == 0 => TextManager.Instance[Texts.ChallengeTimedOut],
		InviteFightError.ResponerDisconnect when invite.ResponerName.Length == 0 =>
			TextManager.Instance.Fill("TXT_Match_NotComing", Instance.NameOf(invite.ResponseUserId)),
		InviteFightError.InviterDisconnect => TextManager.Instance.Fill(DisconnectTextId(invite), invite.InviterName),
		InviteFightError.ResponerDisconnect => TextManager.Instance.Fill(DisconnectTextId(invite), invite.ResponerName),
		InviteFightError.TimeOut when invite.ResponerName.Length > 0 && invite.ResponseUserId == DataCenter.Instance.MyId =>
			TextManager.Instance.Fill("TXT_Chat_NoAnswer", invite.InviterName),
		InviteFightError.TimeOut => TextManager.Instance[Texts.ChallengeTimedOut],
		InviteFightError.InviterIsMatching when invite.ResponseUserId == DataCenter.Instance.MyId =>
			TextManager.Instance.Fill("TXT_Match_NotComing", invite.InviterName),
		InviteFightError.InviterIsMatching => TextManager.Instance.Fill(Texts.PlayerCameTooLate, invite.ResponerName),
		InviteFightError.GiveUp => TextManager.Instance.Fill(Texts.PlayerDidNotStart, invite.InviterName),
		InviteFightError.Normal when invite.InviteFightGameState?.FightPhase == InviteFightPhase.AbnormalExit =>
			TextManager.Instance["TXT_Round_TwoBalls"],
		_ => "",
	};

	/// <summary>Returns the name of a player who has posted or accepted a challenge in the chat.</summary>
	public string NameOf(uint player) => worldMessages.Concat(clubMessages).OfType<InviteFightMsg>()
		.Select(f => f.InviterId == player ? f.InviterName : f.ResponseUserId == player ? f.ResponerName : "")
		.FirstOrDefault(static name => name.Length > 0, "?");

	/// <summary>Returns the ID of the text that explains why a player has left the match.</summary>
	static string DisconnectTextId(InviteFightMsg invite) =>
		invite.InviteFightGameState?.FightPhase == InviteFightPhase.InviterGiveUp ? "TXT_Chat_GaveUp" : Texts.PlayerLostConnection;

	void ScheduleRefill()
	{
		Timer.Cancel(refreshTimer);
		refreshTimer = null;
		if (inviteFightInfo is not { } info || info.RemainTimes >= info.InviteFightTotalTimes)
			return;
		refreshTimer = Timer.Register(Math.Max(1, info.TimeToRefresh), () =>
		{
			Game.Instance.SendExternalMsg(new ResetPlayerInviteFightInfo());
			(info.RemainTimes, info.AdsRemainTime) = (info.InviteFightTotalTimes, info.AdsInviteFightTotalTimes);
		}, "invitefight");
	}

	// Club news

	/// <summary>Returns the chat message for an event in the club, such as a new club name.</summary>
	public string getClubSysMessage(ClubChatSysMsg news)
	{
		var id = news.Type switch
		{
			ClubBroadCastType.CctName => Texts.NewsClubRenamed,
			ClubBroadCastType.CctNoticeBoard => Texts.NewsNoticeChanged,
			ClubBroadCastType.CctJobPos => news.JobPos switch
			{
				ClubJobPos.ViceCdr => Texts.NewsMemberPromoted,
				ClubJobPos.NormalMember => Texts.NewsMemberDemoted,
				ClubJobPos.Cdr => Texts.NewsClubHandedOver,
				_ => ""
			},
			ClubBroadCastType.CctJoinUs => Texts.NewsMemberJoined,
			ClubBroadCastType.CctExit => Texts.NewsMemberLeft,
			ClubBroadCastType.CctKickOut => news.JobPos switch
			{
				ClubJobPos.Cdr => Texts.NewsRemovedByPresident,
				ClubJobPos.ViceCdr => Texts.NewsRemovedByVicePresident,
				_ => ""
			},
			ClubBroadCastType.CctDivideMatchGroup => news.ClubMatchLastPlace >= 16 ? Texts.NewsGroupAfterLowPlace : Texts.NewsGroupAfterGoodPlace,
			_ => "",
		};
		return id.Length == 0 ? "" : TextManager.Instance.Fill(id, news.OperatorName, news.TargetName);
	}


	public void SendEmoji(ChatType channel, string name) => Send(channel, name, ChatContentType.Emoji);

	public void Send(ChatType channel, string text, ChatContentType type = ChatContentType.Text)
	{
		var (me, myClub) = (Me ?? new(), DataCenter.Instance.Login.myClubDataMsg?.Club);
		var looks = HeadSculpture.Instance?.GetMyAppearanceData();
		if (channel == ChatType.World)
			Game.Instance.SendExternalMsg(new ChatMsg
			{
				MessageContent = text,
				ContentType = type,
				Name = me.Nickname,
				ClubName = myClub?.ClubName ?? "",
				HeadIcon = me.HeadIcon,
				SendTime = TimeHelper.utcNow,
				UserId = DataCenter.Instance.MyId,
				Nation = me.Nation,
				Appearances = looks,
			});
		else if (myClub != null)
			Game.Instance.SendExternalMsg(new ClubChatMsg
			{
				MessageContent = text,
				ContentType = type,
				Name = me.Nickname,
				ClubId = myClub.ClubId,
				HeadIcon = me.HeadIcon,
				SendTime = TimeHelper.utcNow,
				UserId = DataCenter.Instance.MyId,
				Appearances = looks,
			});
	}
}
