using Zt4Proto;

namespace ZT4.Client;

/// <summary>Provides the state of the weekly competition between clubs.</summary>
public static class ClubMatch
{
	static DataCenter Data => DataCenter.Instance;

	/// <summary>The player's club and its opponents in this week's competition, best first.</summary>
	public static IReadOnlyList<ClubRecord> Group => Data.Login.clubMatchGroupMsg?.MatchGroup ?? [];

	/// <summary>The place of the player's club in the weekly competition between clubs, or 0 if the club isn't taking part.</summary>
	public static int Place => Group.ToList().FindIndex(static c => c.ClubId == Data.Login.myClubDataMsg?.Club?.ClubId) + 1;

	/// <summary>The time left in the weekly competition between clubs, as text for the screen.</summary>
	public static string TimeLeftText => RemainingTime is { } left ? $"{TextManager.Instance[Texts.ClubMatchEndsIn]} {left}" : "  ";

	/// <summary>The time until the next competition between clubs starts, as text for the screen.</summary>
	public static string NextDrawText =>
		$"{TextManager.Instance[Texts.WaitingForClubDraw]}{(RemainingTime is { } left ? $"\n{left}" : "")}";

	static string? RemainingTime =>
		Data.Login.clubRemainTime is > 0 and < double.MaxValue and var left ? TimeHelper.FormatWait(TimeSpan.FromSeconds(left)) : null;
}
