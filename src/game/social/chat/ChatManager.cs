using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// What was said in the world and in the player's club, the challenges posted there, and how many the player may still post.
/// The server sends the history at each connection and every line after it, the player's own too.
/// </summary>
public sealed class ChatManager : Singleton<ChatManager>, IGameMessageReceiver
{
	/// <summary>Lines of a channel; open challenges do not count.</summary>
	const int MaxMessages = 101;

	/// <summary>Countries that no list names talk to one another.</summary>
	const long OtherChannel = 100000;

	readonly List<IHaveSendTime> world = [], club = [];
	Dictionary<string, long> channels = [];
	bool channelActive = true;

	/// <summary>The club that is listened to.</summary>
	uint clubId;

	Timer? refreshTimer;

	/// <summary>The channel looked at last; the hub shows its last line.</summary>
	public ChatType MainChatType { get; set; } = ChatType.World;

	public IHaveSendTime? LastWorldMsg { get; private set; }

	public IHaveSendTime? LastClubMsg { get; private set; }

	/// <summary>The challenges that the player may still post; null until the server has told.</summary>
	public PlayerInviteFightInfo? inviteFightInfo { get; private set; }

	/// <summary>Seconds until all of them are back.</summary>
	public double timeToRefresh => refreshTimer is { isDone: false } timer ? Math.Max(0, timer.GetTimeRemaining()) : 0;

	static PlayerData? Me => DataCenter.Instance.MyPlayerMsg?.BasicData;

	/// <summary>Oldest first.</summary>
	public IEnumerable<IHaveSendTime> GetAllMsg(ChatType channel) => (channel == ChatType.World ? world : club).OrderBy(static m => m.SendTime);

	/// <summary>Forgets the club's lines; the player has left it. The hub's line goes back to the world.</summary>
	public void ClearClubMsg()
	{
		club.Clear();
		(LastClubMsg, MainChatType, clubId) = (null, ChatType.World, 0);
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgConnected }:
				world.Clear();
				club.Clear();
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
				Add(world, LastWorldMsg = line);
				break;
			case MyClubDataMsg own:
				// He may have lost it while the link was broken, or it is another player who comes. What one club has said never stands in the next one's chat.
				// Without a club before, all that is there is the new one's: a server may tell it first.
				if (clubId != 0 && clubId != (own.Club?.ClubId ?? 0))
					ClearClubMsg();
				clubId = own.Club?.ClubId ?? 0;
				break;
			case ClubChatMsg or ClubChatSysMsg:
				Add(club, LastClubMsg = (IHaveSendTime)message);
				break;
			case InitChatMsg history:
				world.AddRange(history.ChatMsgList.Where(m => CanReceiveWorld(m.Nation)));
				world.AddRange(history.InviteFightList.Where(m => CanReceiveWorld(m.InviterNation)));
				LastWorldMsg = GetAllMsg(ChatType.World).LastOrDefault() ?? LastWorldMsg;
				break;
			case ClubChatInitMsg history:
				// A member hears his club until he turns to the world.
				if (LastClubMsg == null)
					MainChatType = ChatType.Club;
				club.AddRange([.. history.ChatList, .. history.ChatSysList, .. history.InviteFightList]);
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
				// Where the two clocks differ a little, there is still a while to wait.
				if (info.RemainTimes == info.InviteFightTotalTimes - 1 || refreshTimer is null or { isDone: true })
					ScheduleRefill();
				break;
			case AdsAddInviteFightTime refilled when inviteFightInfo is { } info:
				info.AdsRemainTime = refilled.CurrentTimes;
				break;
		}
	}

	/// <summary>The oldest line goes, but a challenge only when it is over, and the player's last one never: he may want another match.</summary>
	void Add(List<IHaveSendTime> list, IHaveSendTime line)
	{
		list.Add(line);
		var last = LastFight;
		while (list.Where(m => m != last && m is not InviteFightMsg { InviteFightGameState.FightPhase: < InviteFightPhase.InviterGiveUp or InviteFightPhase.Fighting }).ToList() is { Count: > MaxMessages } lines)
			list.Remove(lines.MinBy(static m => m.SendTime)!);
	}

	// Which countries talk to one another

	public bool CanReceiveWorld(string nation) => !channelActive || Me == null || Channel(Me.Nation) == Channel(nation);

	long Channel(string nation) => channels.GetValueOrDefault(nation, OtherChannel);

	void ReadChannels()
	{
		channelActive = Application.TryGetConfigValue("enable_chat_channel", out bool active) && active;
		Application.TryGetConfigValue("chat_channel", out object? map);
		channels = (map as Dictionary<string, object> ?? []).ToDictionary(static p => p.Key, static p => Convert.ToInt64(p.Value, CultureInfo.InvariantCulture));
	}

	// Challenges

	/// <summary>The player's last friendly, as its challenge stands in the chat.</summary>
	public InviteFightMsg? LastFight => world.Concat(club).OfType<InviteFightMsg>()
		.Where(static f => f.InviterId == DataCenter.Instance.MyId || f.ResponseUserId == DataCenter.Instance.MyId).MaxBy(static f => f.SendTime);

	/// <summary>The newest one of somebody else that still waits for an opponent.</summary>
	public InviteFightMsg? OpenChallenge => world.Concat(club).OfType<InviteFightMsg>()
		.Where(static f => f.InviterId != DataCenter.Instance.MyId && f.InviteFightGameState?.FightPhase == InviteFightPhase.Invite).MaxBy(static f => f.SendTime);

	// Who has played him waits for him, or challenges him again.

	uint lastOpponent;
	string refusedChallenge = "";

	InviteFightMsg? FriendsChallenge => OpenChallenge is { } open && open.MessageId != refusedChallenge
		&& (open.InviterId == lastOpponent || LastFight is { } last && open.InviterId == OpponentOf(last)) ? open : null;

	/// <summary>Seconds after a call in which he may still be about to play.</summary>
	const float RecentInvitationTime = 10;

	float lastInvitation = float.NegativeInfinity;

	/// <summary>Somebody calls, or has just called: nothing comes between the two.</summary>
	public bool HasFriendInvitation => FriendInvitationText.Length > 0 || Clock.Now < lastInvitation + RecentInvitationTime;

	/// <param name="inviterLeft">the caller himself has had enough of it, or has found somebody else</param>
	void UpdateFriendToast(bool inviterLeft = false)
	{
		if (FriendToast.IsOpen)
			lastInvitation = Clock.Now;
		FriendToast.Refresh(inviterLeft);
	}

	/// <summary>Empty while no friend calls.</summary>
	public string FriendInvitationText => DataCenter.Instance is { AwaitedBy: { Length: > 0 } name } me ? TextManager.Instance.Fill(me.IsAnybodyAwaited ? "TXT_Match_Looks" : "TXT_Match_WantsAgain", name)
		: FriendsChallenge is { } challenge ? HubChat.TellFight(challenge) : "";

	public void JoinFriend()
	{
		if (DataCenter.Instance.AwaitedBy is { Length: > 0 } name)
			HubMatch.Join(name);
		else if (FriendsChallenge is { } challenge)
			AcceptChallenge(challenge);
	}

	public void RefuseFriend()
	{
		if (DataCenter.Instance.AwaitedBy.Length == 0)
		{
			// He alone was asked for a rematch, and the other one waits.
			if (FriendsChallenge is { ResponseUserId: not 0 } rematch)
				Answer(rematch, InviteFightPhase.InviterGiveUp);
			refusedChallenge = FriendsChallenge?.MessageId ?? "";
		}
		// Who looks for an opponent would stop that.
		else if (ViewManager.Instance.CurrentViewID != ViewID.MatchView)
			Game.Instance.SendExternalMsg(new CancelChallengeMsg());
		DataCenter.Instance.LetThemGo();
		UpdateFriendToast();
	}

	/// <summary>In the world one may challenge only so often.</summary>
	public static bool CanChallenge(ChatType channel) => channel != ChatType.World || Me?.InviteFightRemainTimes != 0;

	/// <returns>false when he has no challenge left</returns>
	public static bool Challenge(ChatType channel, string words, int rounds, bool wind, bool skills)
	{
		if (!CanChallenge(channel))
			return false;
		Send(new() { Declaration = words, RoundCount = rounds, WindIsHave = wind, SkilIsHave = skills, IsClubFight = channel != ChatType.World });
		return true;
	}

	static void Send(InviteFightMsg challenge)
	{
		var me = DataCenter.Instance;
		challenge.InviterId = me.MyId;
		challenge.InviterLeagueLv = (uint)me.Login.playerLeagueLevel;
		challenge.InviterClubName = me.Login.myClubDataMsg?.Club?.ClubName ?? "";
		challenge.InviteFightGameState = new();
		challenge.Appearances = HeadSculpture.Instance?.GetMyAppearanceData();
		Game.Instance.SendExternalMsg(challenge);
	}

	/// <summary>The inviter's own copy stays as it is: the server answers with the next one.</summary>
	public static void AcceptChallenge(InviteFightMsg fight)
	{
		var me = DataCenter.Instance;
		Game.Instance.SendExternalMsg(new InviteFightMsg(fight)
		{
			InviteFightGameState = new() { FightPhase = InviteFightPhase.RequestFight },
			ResponseUserId = me.MyId,
			ResponerClubName = me.Login.myClubDataMsg?.Club?.ClubName ?? "",
			ChallengeAppearances = HeadSculpture.Instance?.GetMyAppearanceData(),
			InviterHeadIcon = me.MyPlayerMsg?.BasicData?.HeadIcon ?? "",
		});
	}

	/// <summary>With whom the player has played a friendly.</summary>
	public static uint OpponentOf(InviteFightMsg fight) => fight.InviterId == DataCenter.Instance.MyId ? fight.ResponseUserId : fight.InviterId;

	/// <summary>Asks the other one for another match on the same terms. It begins once both have asked.</summary>
	public static void RequestRematch(InviteFightMsg last) => Send(new()
	{
		ResponseUserId = OpponentOf(last),
		Declaration = TextManager.Instance["TXT_Rematch"],
		RoundCount = last.RoundCount,
		WindIsHave = last.WindIsHave,
		SkilIsHave = last.SkilIsHave,
		IsClubFight = last.IsClubFight,
	});

	/// <summary>The other match that this player has asked his last opponent for, as long as there is no answer.</summary>
	public InviteFightMsg? PendingRematch(uint inviter) => world.Concat(club).OfType<InviteFightMsg>()
		.FirstOrDefault(f => f.InviterId == inviter && f is { ResponseUserId: not 0, InviteFightGameState.FightPhase: InviteFightPhase.Invite });

	/// <summary>The player starts or drops what he has asked for.</summary>
	public static void Answer(InviteFightMsg challenge, InviteFightPhase phase)
	{
		// Whatever he began before the server has answered would leave the other one alone.
		if (phase == InviteFightPhase.InviterConfirmed)
		{
			Instance.starting = challenge.MessageId;
			ViewManager.Instance.OpenCircleLoadingWindow();
		}
		Game.Instance.SendExternalMsg(new InviteFightMsg(challenge) { InviteFightGameState = new() { FightPhase = phase } });
	}

	/// <summary>The challenge that he starts just now.</summary>
	string starting = "";

	void HandleChallenge(InviteFightMsg invite)
	{
		if (starting.Length > 0 && invite.MessageId == starting)
		{
			starting = "";
			ViewManager.Instance.CloseCircleLoadingWindow();
		}
		if (!invite.Sucess)
			return;
		// Who has lost his club in the middle of a match still hears how it ends. That is no line for his next club.
		var ofClub = invite.IsClubFight && clubId != 0;
		// Each copy takes the place of the one before, where that one stood.
		var list = ofClub ? club : world;
		if (list.FindIndex(m => m is InviteFightMsg old && old.MessageId == invite.MessageId) is >= 0 and var place)
			list[place] = invite;
		else if (invite.IsClubFight || CanReceiveWorld(invite.InviterNation))
			Add(list, invite);
		if (ofClub)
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
		else if (phase == InviteFightPhase.AbnormalExit && BlockWindow.Instacne is { } waiting && waiting.WaitId == invite.MessageId)
		{
			if (FailureText(invite) is { Length: > 0 } reason)
				MessageBox.ShowAlertBox(reason);
			waiting.Close();
		}
	}

	/// <summary>He has no hand free; at the result he has.</summary>
	static bool IsInMatch => ViewManager.Instance is { CurrentWidgetID: WidgetID.GW_Emotion or WidgetID.ScoreBoard, CurrentViewID: not ViewID.ResultView };

	/// <summary>Why a challenge came to nothing, or a friendly to no end.</summary>
	public static string FailureText(InviteFightMsg invite) => invite.Error switch
	{
		// Nobody had come yet.
		InviteFightError.InviterIsMatching when invite.ResponerName.Length == 0 => TextManager.Instance[Texts.ChallengeTimedOut],
		InviteFightError.ResponerDisconnect when invite.ResponerName.Length == 0 => TextManager.Instance.Fill("TXT_Match_NotComing", Instance.NameOf(invite.ResponseUserId)),
		InviteFightError.InviterDisconnect => TextManager.Instance.Fill(DisconnectTextId(invite), invite.InviterName),
		InviteFightError.ResponerDisconnect => TextManager.Instance.Fill(DisconnectTextId(invite), invite.ResponerName),
		// That is nobody else's business.
		InviteFightError.TimeOut when invite.ResponerName.Length > 0 && invite.ResponseUserId == DataCenter.Instance.MyId => TextManager.Instance.Fill("TXT_Chat_NoAnswer", invite.InviterName),
		InviteFightError.TimeOut => TextManager.Instance[Texts.ChallengeTimedOut],
		InviteFightError.InviterIsMatching => TextManager.Instance.Fill(Texts.PlayerCameTooLate, invite.ResponerName),
		InviteFightError.GiveUp => TextManager.Instance.Fill(Texts.PlayerDidNotStart, invite.InviterName),
		InviteFightError.Normal when invite.InviteFightGameState?.FightPhase == InviteFightPhase.AbnormalExit => TextManager.Instance["TXT_Round_TwoBalls"],
		_ => "",
	};

	/// <summary>A rematch follows a match in which both were named.</summary>
	public string NameOf(uint player) => world.Concat(club).OfType<InviteFightMsg>()
		.Select(f => f.InviterId == player ? f.InviterName : f.ResponseUserId == player ? f.ResponerName : "").FirstOrDefault(static name => name.Length > 0, "?");

	/// <summary>Of a match that had begun, the server says whether it was his own will.</summary>
	static string DisconnectTextId(InviteFightMsg invite) => invite.InviteFightGameState?.FightPhase == InviteFightPhase.InviterGiveUp ? "TXT_Chat_GaveUp" : Texts.PlayerLostConnection;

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

	// What the club is told

	/// <summary>Empty for news without words.</summary>
	public string getClubSysMessage(ClubChatSysMsg news)
	{
		var id = news.Type switch
		{
			ClubBroadCastType.CctName => Texts.NewsClubRenamed,
			ClubBroadCastType.CctNoticeBoard => Texts.NewsNoticeChanged,
			ClubBroadCastType.CctJobPos => news.JobPos switch { ClubJobPos.ViceCdr => Texts.NewsMemberPromoted, ClubJobPos.NormalMember => Texts.NewsMemberDemoted, ClubJobPos.Cdr => Texts.NewsClubHandedOver, _ => "" },
			ClubBroadCastType.CctJoinUs => Texts.NewsMemberJoined,
			ClubBroadCastType.CctExit => Texts.NewsMemberLeft,
			ClubBroadCastType.CctKickOut => news.JobPos switch { ClubJobPos.Cdr => Texts.NewsRemovedByPresident, ClubJobPos.ViceCdr => Texts.NewsRemovedByVicePresident, _ => "" },
			ClubBroadCastType.CctDivideMatchGroup => news.ClubMatchLastPlace >= 16 ? Texts.NewsGroupAfterLowPlace : Texts.NewsGroupAfterGoodPlace,
			_ => "",
		};
		return id.Length == 0 ? "" : TextManager.Instance.Fill(id, news.OperatorName, news.TargetName);
	}

	// What the player says. It shows when the server sends it back.

	public void SendEmoji(ChatType channel, string name) => Send(channel, name, ChatContentType.Emoji);

	public void Send(ChatType channel, string words, ChatContentType type = ChatContentType.Text)
	{
		var (me, myClub) = (Me ?? new(), DataCenter.Instance.Login.myClubDataMsg?.Club);
		var looks = HeadSculpture.Instance?.GetMyAppearanceData();
		if (channel == ChatType.World)
			Game.Instance.SendExternalMsg(new ChatMsg
			{
				MessageContent = words,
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
				MessageContent = words,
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
