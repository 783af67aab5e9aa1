/*
 * Builds the club messages from the stored club data and the fan numbers of ClubMatches. Record
 * describes the club as a whole, Members lists its people, and OwnClubData combines both for one
 * player. OwnClubData also updates the player's stored club state, so calling it is more than a
 * query.
 */
using Zt4Proto;

namespace Server;

// Creates the messages that describe clubs and their members.
partial class Clubs
{
	/// <summary>Returns the name and emblem of a club.</summary>
	public static ClubRecord Summary(Club club) => new()
	{
		ClubId = club.Id,
		ClubName = club.Name,
		Flag1 = club.Flag1,
		Flag1Color = club.Flag1Color,
		Flag2 = club.Flag2,
		Flag2Color = club.Flag2Color,
	};

	/// <summary>
	/// A stored match group of 0 means that the club is in no group, and is sent as -1.
	/// </summary>
	public ClubRecord Record(Club club) => new()
	{
		ClubId = club.Id,
		ClubName = club.Name,
		Flag1 = club.Flag1,
		Flag1Color = club.Flag1Color,
		Flag2 = club.Flag2,
		Flag2Color = club.Flag2Color,
		Nation = club.Nation,
		JoinSwitch = club.Join,
		JoinCondition = club.JoinFans,
		MemberCount = club.Members.Count,
		MemberMaxCount = Rules.MaxMembers,
		NoticeBoard = club.Notice,
		CreationTime = club.Created,
		ChangeNameRemainTime = RenameCooldownLeft(club),
		TotalFans = TotalFans(club),
		ClubMatchGroupId = club.MatchGroup == 0 ? -1 : club.MatchGroup,
		ClubMatchFans = world.ClubMatches.Fans(club),
		LastPlace = club.LastPlace,
		LastTotalFans = club.LastFans,
	};

	public int TotalFans(Club club) => club.Members.Sum(world.ClubMatches.MemberFans);

	/// <summary>
	/// Sorts by job, then by fans. Members whose player can't be found are left out, so the list
	/// can be shorter than MemberCount in Record.
	/// </summary>
	public IEnumerable<ClubMemberRecord> Members(Club club) => club.Members
		.OrderByDescending(m => m.Job).ThenByDescending(world.ClubMatches.MemberFans)
		.Select(m => (Member: m, Player: world.FindAnyone(m.Player)))
		.Where(m => m.Player != null)
		.Select(m => new ClubMemberRecord
		{
			UserName = m.Player!.Nickname,
			JobPos = m.Member.Job,
			HeadIcon = m.Player.HeadIcon,
			ClubLeagueFans = world.ClubMatches.MemberFans(m.Member),
			Nation = m.Player.Nation,
			CurrentFans = (int)m.Player.Fans,
			UserId = m.Player.Id,
			JoinTime = m.Member.Joined,
			Male = m.Player.Male,
			Appearances = world.Outfits.Appearance(m.Player),
			IsOnline = world.Online.ContainsKey(m.Player.Id) || world.Robots.IsOnline(m.Player.Id),
			LogoutTime = world.Robots.LastSeen(m.Player.Id) ?? m.Player.LastSeen,
		});

	/// <summary>Returns the data of the player's own club, including its members.</summary>
	public MyClubDataMsg OwnClubData(Player player)
	{
		// Without a club, the stored state counts only if the player has had a club before.
		if (Of(player) is not { } club)
			return new() { State = player.HadClub ? (ClubState)player.ClubState : ClubState.NeverBefore };

		// Version follows the member count, so 11 members give 12.
		var message = new MyClubDataMsg
		{
			State = player.ClubState == (int)ClubState.FirstJoin ? ClubState.FirstJoin : ClubState.HaveClub,
			Club = Record(club),
			Members = { Members(club) },
			Version = (uint)(club.Members.Count + 1),
		};
		// Set after the message has been built, so FirstJoin is reported once and the next call
		// returns HaveClub.
		player.ClubState = (int)ClubState.HaveClub;
		return message;
	}
}
