using Zt4Proto;

namespace ZT4.Client;

// The player's club, and what is known of others.
partial class DataCenter
{
	public MyClubDataMsg? myClubDataMsg;
	public ClubMatchGroupMsg? clubMatchGroupMsg;
	public ClubMatchAwardsMsg? clubMatchAwardsMsg;
	public NextCanJoinClubsMsg? nextCanJoinClubsMsg;
	public AllJoinClubRequestsMsg? allJoinClubRequestsMsg;
	public ClubConfigMsg? clubConfigMsg;
	public ClubJobPos myPlayerProperty;

	/// <summary>Seconds until the club match is settled; unknown counts as never.</summary>
	public double clubRemainTime = double.MaxValue;

	/// <summary>Clubs that the player has applied to since the login.</summary>
	public readonly List<uint> clubId = [];

	public int viceCdrNum;

	/// <summary>Red dots and one-time notices of the club.</summary>
	public bool isNewClub, isJoinClubSuccess, isFirstJoinCLub, isShowApplyRedTip, isShowChangeSettingRedTip;

	/// <summary>What has been asked for or told once already.</summary>
	public bool isRequestHaveApplyer, isSendRedTipMsg, isSendMsg;

	readonly Dictionary<uint, ClubSimpleMsg> clubSimpleMsgs = [];
	readonly HashSet<uint> clubSimpleMsgRequest = [];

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
}
