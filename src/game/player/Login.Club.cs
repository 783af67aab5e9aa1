using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// The player's club, and what is known of others. Nothing else changes it: screens read it and send requests.
partial class Login
{
	/// <summary>Null until the server has told.</summary>
	public MyClubDataMsg? myClubDataMsg { get; private set; }

	/// <summary>Null without a club; empty while it competes in no group.</summary>
	public ClubMatchGroupMsg? clubMatchGroupMsg { get; private set; }

	public ClubMatchAwardsMsg? clubMatchAwardsMsg { get; private set; }

	/// <summary>The page of clubs to join that came last.</summary>
	public NextCanJoinClubsMsg? nextCanJoinClubsMsg { get; private set; }

	/// <summary>Who wants to join; presidents only.</summary>
	public AllJoinClubRequestsMsg? allJoinClubRequestsMsg { get; private set; }

	public ClubConfigMsg? clubConfigMsg { get; private set; }

	/// <summary>The player's job in his club.</summary>
	public ClubJobPos myPlayerProperty { get; private set; } = ClubJobPos.NoJobPos;

	/// <summary>Seconds until the club match is settled; unknown counts as never.</summary>
	public double clubRemainTime { get; private set; } = double.MaxValue;

	/// <summary>Clubs that the player has applied to since the login.</summary>
	public List<uint> clubId { get; } = [];

	/// <summary>Whom he has asked last. The answer need not name the club.</summary>
	uint requestedClub;

	public int viceCdrNum { get; private set; }

	/// <summary>There are applications that the president has not looked at.</summary>
	public bool isShowApplyRedTip { get; private set; }

	/// <summary>Others have changed something about the club.</summary>
	public bool isShowChangeSettingRedTip { get; private set; }

	/// <summary>A new member has not seen his club's home yet; it will greet him.</summary>
	public bool isJoinClubSuccess { get; private set; }

	/// <summary>What the first club of his life has brought the player; he learns of it with the greeting.</summary>
	int firstClubCoins;

	public int TakeFirstClubCoins() => (firstClubCoins, firstClubCoins = 0).Item1;

	/// <summary>What has been asked for or told once already.</summary>
	bool isRequestHaveApplicant, isSendRedTipMsg, isSendMsg;

	string? clubFarewell;
	ClubMatchSettledMsg? clubResult;

	readonly Dictionary<uint, ClubSimpleMsg> clubSimpleMsgs = [];
	readonly HashSet<uint> clubSimpleMsgRequest = [];

	public bool IsInClub => myClubDataMsg is { Club: not null, State: ClubState.FirstJoin or ClubState.HaveClub or ClubState.ToAward };

	/// <summary>For the mark on the hub's key.</summary>
	public bool HasClubNews => isJoinClubSuccess || isShowApplyRedTip || isShowChangeSettingRedTip;

	IEnumerable<ClubMemberRecord> Me => myClubDataMsg?.Members.Where(m => m.UserId == MyPlayerId) ?? [];

	uint MyPlayerId => Data.MyPlayerMsg?.BasicData?.Id ?? Data.MyId;

	/// <summary>Null while the server is being asked; the caller shows the club when the answer comes.</summary>
	public ClubSimpleMsg? GetClubSimpleInfo(uint clubId)
	{
		if (clubSimpleMsgs.TryGetValue(clubId, out var known))
			return known;

		if (clubSimpleMsgRequest.Add(clubId))
			Game.Instance.SendExternalMsg(new ClubSimpleMsg { ClubId = clubId });
		return null;
	}

	public void HandleGetClubSimpleInfo(ClubSimpleMsg message)
	{
		clubSimpleMsgs[message.ClubId] = message;
		clubSimpleMsgRequest.Remove(message.ClubId);
	}

	/// <summary>He wants to join this club, or applies to it.</summary>
	public void RequestToJoin(ClubRecord club)
	{
		requestedClub = club.ClubId;
		Game.Instance.SendExternalMsg(new JoinClubMsg { ClubId = club.ClubId, ClubName = club.ClubName });
	}

	/// <summary>A new job comes without many words. A refusal names the one that the member has anyway.</summary>
	public bool IsRefusal(ClubChangeJobPos answer) =>
		!answer.Succeeded && myClubDataMsg?.Members.Any(m => m.UserId == answer.UserId && m.JobPos == answer.JobPos) == true;

	// What the player has seen

	/// <returns>true once for each membership</returns>
	public bool TakeClubGreeting()
	{
		var due = isJoinClubSuccess;
		isJoinClubSuccess = false;
		return due;
	}

	/// <summary>Why the player has lost his club, as a text's id, until he has been told.</summary>
	public string? TakeClubFarewell()
	{
		var reason = clubFarewell;
		clubFarewell = null;
		return reason;
	}

	/// <summary>How the last club match went, until the player has been told.</summary>
	public ClubMatchSettledMsg? TakeClubResult()
	{
		var result = clubResult;
		clubResult = null;
		return result;
	}

	public void MarkClubSeen() => isShowChangeSettingRedTip = false;

	public void MarkApplicantsSeen() => isShowApplyRedTip = false;

	/// <summary>The server says nothing about who was refused, and the list must not bring him back.</summary>
	/// <returns>false when he has been forgotten before</returns>
	public bool RemoveApplicant(uint userId) =>
		allJoinClubRequestsMsg?.Requests.FirstOrDefault(r => r.UserId == userId) is { } request && allJoinClubRequestsMsg.Requests.Remove(request);

	// What the server says

	void HandleClubMessage(IMessage message)
	{
		switch (message)
		{
			case AllJoinClubRequestsMsg requests:
				UpdateApplicants(requests);
				break;
			case JoinClubRequestMsg request:
				isShowApplyRedTip = true;
				(allJoinClubRequestsMsg ??= new()).Requests.Add(request);
				break;
			case JoinClubPassMsg answer:
				RemoveApplicant(answer.UserId);
				break;
			case JoinClubMsg join when JoinKeys.IsOwnResponse(join):
				if (join.Succeeded)
					clubId.Add(requestedClub);
				break;
			case JoinClubMsg:
				isShowChangeSettingRedTip = true;
				Rankings.Instance.Invalidate();
				Raise(OPCODE_GAME.MsgHavaNewMember);
				break;
			case NextCanJoinClubsMsg clubs:
				nextCanJoinClubsMsg = clubs;
				break;
			case MyClubDataMsg club:
				UpdateClub(club);
				break;
			case ExitClubMsg exit:
				if (exit.Succeeded && exit.UserId == MyPlayerId)
					ClearClub(ClubState.NoClub);
				Rankings.Instance.Invalidate();
				Raise(OPCODE_GAME.MsgMemberExit);
				break;
			case KickOutClubMemberMsg kick when kick.UserId == MyPlayerId:
				ClearClub(ClubState.KickedOut);
				clubFarewell = Texts.RemovedFromClub;
				Raise(OPCODE_GAME.MsgExitClubView);
				break;
			case ClubChangeJobPos change when !IsRefusal(change):
				MarkClubChanged();
				Raise(OPCODE_GAME.MsgMemberExit);
				break;
			case KickOutClubMemberMsg { UserId: > 0 }:
				Rankings.Instance.Invalidate();
				Raise(OPCODE_GAME.MsgMemberExit);
				break;
			case DissolveClubMsg { Succeeded: true }:
				// Who dissolves his club need not be told.
				clubFarewell = myPlayerProperty == ClubJobPos.Cdr ? null : Texts.ClubDissolved;
				ClearClub(ClubState.Dissolved);
				Raise(OPCODE_GAME.MsgDissolveClub);
				break;
			case ClubChangeNameMsg { Name.Length: > 0 } change when myClubDataMsg?.Club is { } club:
				(club.ClubName, club.ChangeNameRemainTime) = (change.Name, change.ChangeNameRemainTime);
				if (InMatchGroup(club) is { } listed)
					listed.ClubName = change.Name;
				MarkClubChanged();
				break;
			case ClubChangeBaseSetMsg change when myClubDataMsg?.Club is { } club:
				ApplySettings(club, change);
				MarkClubChanged();
				break;
			case ClubMatchGroupMsg group:
				clubMatchGroupMsg = group;
				break;
			case ClubMatchAwardsMsg awards:
				clubMatchAwardsMsg = awards;
				break;
			case FirstJoinClubAwardMsg award:
				firstClubCoins = award.CoinCount;
				break;
			case OtherClubDataMsg other:
				ClubHelper.Show(other);
				break;
			case ClubMatchSettledMsg settled:
				SetClubMatchTime(settled.MatchRemainSettleTime);
				clubResult = settled;
				// The hub has news of its own to tell first, and who plays is told when he is back there.
				if (ViewManager.Instance.CurrentViewID is var view && view != ViewID.MainView && !view.StartsWith("GameCore/", StringComparison.Ordinal))
					Win_ClubResultView.Open(TakeClubResult()!);
				break;
			case ClubConfigMsg config:
				SetClubMatchTime(config.MatchRemainSettleTime);
				clubConfigMsg = config;
				break;
			case GainClubMatchFansMsg gain:
				AddClubFans(gain.Fans);
				break;
			case ClubSimpleMsg simple:
				HandleGetClubSimpleInfo(simple);
				break;
		}
	}

	void UpdateClub(MyClubDataMsg club)
	{
		if (myClubDataMsg == null || club.Club?.ClubId != myClubDataMsg.Club?.ClubId)
			Rankings.Instance.Invalidate();
		myClubDataMsg = club;
		myPlayerProperty = Me.FirstOrDefault()?.JobPos ?? ClubJobPos.NoJobPos;
		viceCdrNum = club.Members.Count(static m => m.JobPos == ClubJobPos.ViceCdr);
		if (IsInClub)
			clubId.Clear();
		if (club.State == ClubState.FirstJoin)
			isJoinClubSuccess = true;
		if (myPlayerProperty != ClubJobPos.Cdr)
			ClearApplicants();
		else if (!isRequestHaveApplicant)
		{
			Game.Instance.SendExternalMsg(new AllJoinClubRequestsMsg());
			isRequestHaveApplicant = true;
		}
		Raise(OPCODE_GAME.MsgMyClub);
	}

	/// <summary>They are another one's business now.</summary>
	void ClearApplicants()
	{
		allJoinClubRequestsMsg = null;
		isShowApplyRedTip = isRequestHaveApplicant = isSendRedTipMsg = false;
	}

	void UpdateApplicants(AllJoinClubRequestsMsg requests)
	{
		allJoinClubRequestsMsg = requests;
		if (requests.Requests.Count == 0)
			isShowApplyRedTip = false;
		else if (!isSendRedTipMsg)
		{
			isSendRedTipMsg = isShowApplyRedTip = true;
			Raise(OPCODE_GAME.MsgShowRedTip);
		}
	}

	static void ApplySettings(ClubRecord club, ClubChangeBaseSetMsg change)
	{
		if (change.JoinSwitch is { } rule)
			(club.JoinSwitch, club.JoinCondition) = (rule.JoinSwitch, rule.JoinCondition);
		if (change.NoticeBoard is { } notice)
			club.NoticeBoard = notice.NoticeBoard;
		if (change.Nation is { } nation)
			club.Nation = nation.Nation;
		if (change.Flag is { } flag)
			(club.Flag1, club.Flag1Color, club.Flag2, club.Flag2Color) = (flag.Flag1, flag.Flag1Color, flag.Flag2, flag.Flag2Color);
	}

	/// <summary>Only the president changes anything, and he knows.</summary>
	void MarkClubChanged() => isShowChangeSettingRedTip |= myPlayerProperty != ClubJobPos.Cdr;

	/// <summary>However a membership ends: nothing of it stays.</summary>
	void ClearClub(ClubState state)
	{
		myClubDataMsg = new() { State = state };
		clubMatchGroupMsg = null;
		ClearApplicants();
		myPlayerProperty = ClubJobPos.NoJobPos;
		viceCdrNum = 0;
		isJoinClubSuccess = isShowChangeSettingRedTip = false;
		ChatManager.Instance.ClearClubMsg();
		Rankings.Instance.Invalidate();
	}

	/// <summary>The club as the list of its match shows it.</summary>
	ClubRecord? InMatchGroup(ClubRecord club) => clubMatchGroupMsg?.MatchGroup.FirstOrDefault(c => c.ClubId == club.ClubId);

	void SetClubMatchTime(long seconds) => (clubRemainTime, isSendMsg) = (seconds, false);

	/// <summary>A match has brought the club fans, or cost it some.</summary>
	void AddClubFans(int fans)
	{
		if (myClubDataMsg?.Club is not { } club)
			return;

		club.TotalFans = Math.Max(0, club.TotalFans + fans);
		club.ClubMatchFans = Math.Max(0, club.ClubMatchFans + fans);
		if (InMatchGroup(club) is { } inGroup)
			inGroup.ClubMatchFans = club.ClubMatchFans;
		foreach (var me in Me)
		{
			me.ClubLeagueFans = Math.Max(0, me.ClubLeagueFans + fans);
			me.CurrentFans = Math.Max(0, me.CurrentFans + fans);
		}
	}
}
