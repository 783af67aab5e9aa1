/*
 * Keeps the club data of the current login and updates it from server messages. The properties
 * forward to the login object, so replacing that object resets them all together. HearClub picks a
 * case by message type, then stores data, sets flags for notices, raises events or opens windows.
 * TakeClub, LeaveClub and TakeFans do the larger updates, and Me finds the player's own record in
 * the member list.
 */
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// The player's club, and what is known of others.
partial class DataCenter
{
	public MyClubDataMsg? myClubDataMsg { get => login.myClubDataMsg; set => login.myClubDataMsg = value; }
	public ClubMatchGroupMsg? clubMatchGroupMsg { get => login.clubMatchGroupMsg; private set => login.clubMatchGroupMsg = value; }
	public ClubMatchAwardsMsg? clubMatchAwardsMsg { get => login.clubMatchAwardsMsg; private set => login.clubMatchAwardsMsg = value; }
	public NextCanJoinClubsMsg? nextCanJoinClubsMsg { get => login.nextCanJoinClubsMsg; set => login.nextCanJoinClubsMsg = value; }
	public AllJoinClubRequestsMsg? allJoinClubRequestsMsg { get => login.allJoinClubRequestsMsg; private set => login.allJoinClubRequestsMsg = value; }
	public ClubConfigMsg? clubConfigMsg { get => login.clubConfigMsg; private set => login.clubConfigMsg = value; }
	public ClubJobPos myPlayerProperty { get => login.myPlayerProperty; private set => login.myPlayerProperty = value; }

	/// <summary>Seconds until the club match is settled; unknown counts as never.</summary>
	public double clubRemainTime { get => login.clubRemainTime; private set => login.clubRemainTime = value; }

	/// <summary>Clubs that the player has applied to since the login.</summary>
	public List<uint> clubId => login.clubId;

	public int viceCdrNum { get => login.viceCdrNum; set => login.viceCdrNum = value; }

	/// <summary>Red dots and one-time notices of the club.</summary>
	public bool isNewClub { get => login.isNewClub; set => login.isNewClub = value; }
	public bool isJoinClubSuccess { get => login.isJoinClubSuccess; set => login.isJoinClubSuccess = value; }
	public bool isFirstJoinCLub { get => login.isFirstJoinCLub; private set => login.isFirstJoinCLub = value; }
	public bool isShowApplyRedTip { get => login.isShowApplyRedTip; set => login.isShowApplyRedTip = value; }
	public bool isShowChangeSettingRedTip { get => login.isShowChangeSettingRedTip; set => login.isShowChangeSettingRedTip = value; }

	/// <summary>What has been asked for or told once already.</summary>
	public bool isRequestHaveApplyer { get => login.isRequestHaveApplyer; private set => login.isRequestHaveApplyer = value; }
	public bool isSendRedTipMsg { get => login.isSendRedTipMsg; private set => login.isSendRedTipMsg = value; }
	public bool isSendMsg { get => login.isSendMsg; private set => login.isSendMsg = value; }

	Dictionary<uint, ClubSimpleMsg> clubSimpleMsgs => login.clubSimpleMsgs;
	HashSet<uint> clubSimpleMsgRequest => login.clubSimpleMsgRequest;

	/// <summary>Null while the server is being asked; the caller shows the club when the answer comes.</summary>
	public ClubSimpleMsg? GetClubSimpleInfo(uint clubId)
	{
		if (clubSimpleMsgs.TryGetValue(clubId, out var known))
			return known;

		// Add returns false if this club has already been asked for, so repeated calls send one
		// request until the answer arrives.
		if (clubSimpleMsgRequest.Add(clubId))
			Game.Instance.SendExternalMsg(new ClubSimpleMsg { ClubId = clubId });
		return null;
	}

	public void HandleGetClubSimpleInfo(ClubSimpleMsg message)
	{
		// From now on GetClubSimpleInfo returns this copy without asking the server. A later
		// message for the same club replaces it.
		clubSimpleMsgs[message.ClubId] = message;
		clubSimpleMsgRequest.Remove(message.ClubId);
	}

	void HearClub(IMessage message)
	{
		switch (message)
		{
			case AllJoinClubRequestsMsg requests:
				allJoinClubRequestsMsg = requests;
				// The list is stored in any case, but the event is raised once per login at most,
				// and not for an empty list.
				if (requests.Requests.Count == 0 || isSendRedTipMsg)
					break;
				Raise(OPCODE_GAME.MsgShowRedTip);
				isSendRedTipMsg = isShowApplyRedTip = true;
				break;
			case JoinClubRequestMsg request:
				// A single request turns the red dot on without raising the event. It may arrive
				// before any list, so one is created if needed.
				isShowApplyRedTip = true;
				(allJoinClubRequestsMsg ??= new()).Requests.Add(request);
				break;
			// The player's own ID means that the application was accepted. Anyone else's falls
			// through to the next case, which must stay below this one.
			case JoinClubMsg join when join.UserId == MyPlayerId:
				isJoinClubSuccess = true;
				break;
			case JoinClubMsg:
				Raise(OPCODE_GAME.MsgHavaNewMember);
				break;
			case MyClubDataMsg club:
				TakeClub(club);
				break;
			case ExitClubMsg exit:
				// If someone else leaves, or the exit failed, the club data stays as it is and
				// only the event is raised.
				if (exit.Succeeded && exit.UserId == MyPlayerId)
				{
					LeaveClub(ClubState.NoClub);
					ChatManager.Instance.ClearClubMsg();
				}
				Raise(OPCODE_GAME.MsgMemberExit);
				break;
			case KickOutClubMemberMsg kick when kick.UserId == MyPlayerId:
				// Only the state changes here, while LeaveClub also empties the club and its
				// members. A message about another member's removal matches no case.
				if (myClubDataMsg != null)
					myClubDataMsg.State = ClubState.NoClub;
				clubMatchGroupMsg = null;
				Raise(OPCODE_GAME.MsgExitClubView);
				ChatManager.Instance.ClearClubMsg();
				break;
			case DissolveClubMsg { Succeeded: true }:
				LeaveClub(ClubState.Dissolved);
				Raise(OPCODE_GAME.MsgDissolveClub);
				ChatManager.Instance.ClearClubMsg();
				break;
			case ClubChangeNameMsg or ClubChangeBaseSetMsg:
				isShowChangeSettingRedTip = true;
				break;
			case ClubMatchGroupMsg group:
				clubMatchGroupMsg = group;
				break;
			case ClubMatchAwardsMsg awards:
				clubMatchAwardsMsg = awards;
				break;
			case FirstJoinClubAwardMsg:
				isFirstJoinCLub = true;
				break;
			case OtherClubDataMsg other:
				ViewManager.Instance.OpenWindow("Club/Win_OtherClubPart", false, other);
				break;
			case ClubMatchSettledMsg settled:
				clubRemainTime = settled.MatchRemainSettleTime;
				ViewManager.Instance.OpenWindow("Club/Win_ClubResultView", false, settled);
				break;
			case ClubConfigMsg config:
				clubRemainTime = config.MatchRemainSettleTime;
				clubConfigMsg = config;
				break;
			case GainClubMatchFansMsg gain:
				TakeFans(gain.Fans);
				break;
			case ClubSimpleMsg simple:
				HandleGetClubSimpleInfo(simple);
				break;
		}
	}

	/// <summary>
	/// Falls back to MyId while the profile has no basic data, so that messages can be matched to
	/// the player before it arrives.
	/// </summary>
	uint MyPlayerId => MyPlayerMsg?.BasicData?.Id ?? MyId;

	/// <summary>
	/// Empty without a club or a matching member, so loops over it need no null check. It reads the
	/// live member list, so a loop may change the records but must not add or remove any.
	/// </summary>
	IEnumerable<ClubMemberRecord> Me => myClubDataMsg?.Members.Where(m => m.UserId == MyPlayerId) ?? [];

	void TakeClub(MyClubDataMsg club)
	{
		myClubDataMsg = club;
		// If the list doesn't contain the player, the previous position stays.
		foreach (var me in Me)
			myPlayerProperty = me.JobPos;
		// Needs the position set just above. The club can arrive repeatedly, so the flag limits
		// this to one request per login.
		if (myPlayerProperty == ClubJobPos.Cdr && !isRequestHaveApplyer)
		{
			Game.Instance.SendExternalMsg(new AllJoinClubRequestsMsg());
			isRequestHaveApplyer = true;
		}
		// Raised after the club and position are stored, so that listeners read the new values.
		Raise(OPCODE_GAME.MsgNeverBefore);
		Raise(OPCODE_GAME.MsgMyClub);
	}

	void LeaveClub(ClubState state)
	{
		// Cleared before the check below, so the match group goes even if no club data is held.
		clubMatchGroupMsg = null;
		if (myClubDataMsg is not { } mine)
			return;

		// The object is emptied but kept, because its state still tells NoClub from Dissolved.
		mine.Club = null;
		mine.Members.Clear();
		mine.State = state;
	}

	/// <summary>A match has brought the club fans, or cost it some.</summary>
	void TakeFans(int fans)
	{
		// Without a club there is nothing to update, and the change is dropped.
		if (myClubDataMsg?.Club is not { } club)
			return;

		// Each total stops at zero on its own. With 30 fans in total and 10 from club matches, a
		// loss of 20 leaves 10 and 0.
		club.TotalFans = Math.Max(0, club.TotalFans + fans);
		club.ClubMatchFans = Math.Max(0, club.ClubMatchFans + fans);
		foreach (var me in Me)
		{
			// The same change is credited in full to the player's own record, so the member list
			// agrees with the club's gain.
			me.ClubLeagueFans = Math.Max(0, me.ClubLeagueFans + fans);
			me.CurrentFans = Math.Max(0, me.CurrentFans + fans);
		}
	}
}
