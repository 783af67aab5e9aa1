using Zt4Proto;

namespace ZT4.Client;

/// <summary>A player or a club in a ranking.</summary>
/// <param name="Score">The value by which the ranking is sorted, for example points, wins in a row or fans</param>
/// <param name="League">The player's league, or null if the ranking doesn't show leagues</param>
public sealed record RankingEntry(uint Id, string Name, string Nation, long Score, string HeadIcon = "", EquipedAppearanceData? Looks = null,
	ClubRecord? Club = null, int? League = null, bool IsClub = false)
{
	public static RankingEntry Of(LeaderBoardCell cell, bool withLeague = false) =>
		new(cell.UserId, cell.Name, cell.Nation, cell.Fans, cell.HeadIcon, cell.Appearances, cell.ClubRecord, withLeague ? cell.LeagueLv : null);

	public static RankingEntry Of(IntegralData entry)
	{
		var club = entry.ClubId == 0 ? null : new ClubRecord
		{
			ClubName = entry.ClubName,
			Flag1 = entry.ClubFlag1,
			Flag1Color = entry.ClubColor1,
			Flag2 = entry.ClubFlag2,
			Flag2Color = entry.ClubColor2,
		};
		return new((uint)entry.UserId, entry.Nickname, entry.Nation, entry.Integral, entry.HeadIcon, entry.Appearances, club);
	}

	public static RankingEntry Of(ClubRecord club) => new(club.ClubId, club.ClubName, club.Nation, club.TotalFans, Club: club, IsClub: true);
}
