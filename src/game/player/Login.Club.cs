using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// The player's club, and what the client knows about other clubs.
partial class Login
{
	/// <summary>
	/// The player's club and its members. Null until the server sends them. Check IsInClub first, because the player may not have a club.
	/// </summary>
	public MyClubDataMsg? myClubDataMsg { get; private set; }

	/// <summary>The clubs that the player's club currently competes with. Null if the player isn't in a club.</summary>
	public ClubMatchGroupMsg? clubMatchGroupMsg { get; private set; }

	public ClubMatchAwardsMsg? clubMatchAwardsMsg { get; private set; }

	/// <summary>The clubs that the player can join, as shown on the current page of the list.</summary>
	public NextCanJoinClubsMsg? nextCanJoinClubsMsg { get; private set; }

	/// <summary>The players who want to join the local player's club.</summary>
	public AllJoinClubRequestsMsg? allJoinClubRequestsMsg { get; private set; }

	public ClubConfigMsg? clubConfigMsg { get; private set; }

	/// <summary>The player's role in the club.</summary>
	public ClubJobPos myPlayerProperty { get; private set; } = ClubJobPos.NoJobPos;

	/// <summary>The time until the current match between clubs ends, in seconds.</summary>
	public double clubRemainTime { get; private set; } = double.MaxValue;

	/// <summary>The ids of the clubs that the player has asked to join since the login.</summary>
	public List<uint> clubId { get; } = [];

	/// <summary>The id of the club that the player has last asked to join.</summary>
	uint requestedClub;

	public int viceCdrNum { get; private set; }

	/// <summary>Whether players have asked to join the club since its president last looked at the requests.</summary>
	public bool isShowApplyRedTip { get; private set; }

	/// <summary>Whether the club has new members, roles or settings since the player last opened the club page.</summary>
	public bool isShowChangeSettingRedTip { get; private set; }

	/// <summary>Whether the player has joined a club but hasn't opened the club page yet.</summary>
	public bool isJoinClubSuccess { get; private set; }

	/// <summary>The coins that the player got for joining their first club.</summary>
	int firstClubCoins;

	public int TakeFirstClubCoins() => (firstClubCoins, firstClubCoins = 0).Item1;

	bool isRequestHaveApplicant, isSendRedTipMsg, isSendMsg;

	string? clubLeaveReason;
	ClubMatchSettledMsg? clubResult;

	readonly Dictionary<uint, ClubSimpleMsg> clubSimpleMsgs = [];
	readonly HashSet<uint> clubSimpleMsgRequest = [];

	public bool IsInClub => myClubDataMsg is { Club: not null, State: ClubState.FirstJoin or ClubState.HaveClub or ClubState.ToAward };

	/// <summary>Whether the hub's club button has a badge, because there's something new in the player's club.</summary>
	public bool HasClubNews => isJoinClubSuccess || isShowApplyRedTip || isShowChangeSettingRedTip;

	IEnumerable<ClubMemberRecord> OwnMemberRecords => myClubDataMsg?.Members.Where(m => m.UserId == MyPlayerId) ?? [];

	uint MyPlayerId => Data.MyPlayerMsg?.BasicData?.Id ?? Data.MyId;

	/// <summary>Returns a club's summary, or requests it from the server if it isn't cached.</summary>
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

	/// <summary>
	/// Asks the server to let the player join a club. Some clubs accept new members automatically, others have to approve them.
	/// </summary>
	public void RequestToJoin(ClubRecord club)
	{
		requestedClub = club.ClubId;
		Game.Instance.SendExternalMsg(new JoinClubMsg { ClubId = club.ClubId, ClubName = club.ClubName });
	}

	/// <summary>Returns whether the server has rejected a club member's new role.</summary>
	public bool IsRefusal(ClubChangeJobPos answer) =>
		!answer.Succeeded && myClubDataMsg?.Members.Any(m => m.UserId == answer.UserId && m.JobPos == answer.JobPos) == true;

	// What the player has seen

	/// <summary>Returns whether to welcome the player to their new club, which only happens once per club.</summary>
	public bool TakeClubGreeting()
	{
		var due = isJoinClubSuccess;
		isJoinClubSuccess = false;
		return due;
	}

	/// <summary>Returns the id of the text that explains why the player is no longer in their club, or null if they know.</summary>
	public string? TakeClubLeaveReason()
	{
		var reason = clubLeaveReason;
		clubLeaveReason = null;
		return reason;
	}

	/// <summary>Returns the result of the last match between clubs, unless the player has already seen it.</summary>
	public ClubMatchSettledMsg? TakeClubResult()
	{
		var result = clubResult;
		clubResult = null;
		return result;
	}

	/// <summary>Lets the hub show the result of a match between clubs again, because the player hasn't seen it yet.</summary>
	public void KeepClubResult(ClubMatchSettledMsg result) => clubResult = result;

	public void MarkClubSeen() => isShowChangeSettingRedTip = false;

	public void MarkApplicantsSeen() => isShowApplyRedTip = false;

	/// <summary>Removes a player's request to join the club after the president has accepted or rejected it.</summary>
	public bool RemoveApplicant(uint userId) =>
		allJoinClubRequestsMsg?.Requests.FirstOrDefault(r => r.UserId == userId) is { } request && allJoinClubRequestsMsg.Requests.Remove(request);

	// Server messages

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
			case JoinClubMsg join when JoinClubButtons.IsOwnResponse(join):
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
				clubLeaveReason = Texts.RemovedFromClub;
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
				// Don't tell the president that the club was dissolved, because they have dissolved it themselves.
				clubLeaveReason = myPlayerProperty == ClubJobPos.Cdr ? null : Texts.ClubDissolved;
				ClearClub(ClubState.Dissolved);
				Raise(OPCODE_GAME.MsgDissolveClub);
				break;
			case ClubChangeNameMsg { Name.Length: > 0 } change when myClubDataMsg?.Club is { } club:
				(club.ClubName, club.ChangeNameRemainTime) = (change.Name, change.ChangeNameRemainTime);
				if (FindInMatchGroup(club) is { } listed)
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
				// Show the result of the match between clubs immediately, unless the player is in the hub or in a match. In these cases,
				// the hub shows it later.
				if (ViewManager.Instance.CurrentViewID is var view && view != ViewID.MainView
					&& !view.StartsWith("GameCore/", StringComparison.Ordinal))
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
		myPlayerProperty = OwnMemberRecords.FirstOrDefault()?.JobPos ?? ClubJobPos.NoJobPos;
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

	/// <summary>Discards all requests to join the club.</summary>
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

	/// <summary>Shows a badge for the club's new settings, except to the president, who has changed the settings themselves.</summary>
	void MarkClubChanged() => isShowChangeSettingRedTip |= myPlayerProperty != ClubJobPos.Cdr;

	/// <summary>Discards all data about the club when the player is no longer a member.</summary>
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

	/// <summary>Returns the player's own club from the list of competing clubs.</summary>
	ClubRecord? FindInMatchGroup(ClubRecord club) => clubMatchGroupMsg?.MatchGroup.FirstOrDefault(c => c.ClubId == club.ClubId);

	void SetClubMatchTime(long seconds) => (clubRemainTime, isSendMsg) = (seconds, false);

	/// <summary>Adds the fans that the player has won or lost in a match to their club's total.</summary>
	void AddClubFans(int fans)
	{
		if (myClubDataMsg?.Club is not { } club)
			return;

		club.TotalFans = Math.Max(0, club.TotalFans + fans);
		club.ClubMatchFans = Math.Max(0, club.ClubMatchFans + fans);
		if (FindInMatchGroup(club) is { } inGroup)
			inGroup.ClubMatchFans = club.ClubMatchFans;
		foreach (var me in OwnMemberRecords)
		{
			me.ClubLeagueFans = Math.Max(0, me.ClubLeagueFans + fans);
			me.CurrentFans = Math.Max(0, me.CurrentFans + fans);
		}
	}
}
