using Zt4Proto;

namespace ZT4.Client;

/// <summary>How the own club stands in this week's match.</summary>
public static class ClubMatch
{
	static DataCenter Data => DataCenter.Instance;

	/// <summary>The clubs that compete with the own one, best first; empty while it has no group.</summary>
	public static IReadOnlyList<ClubRecord> Group => Data.Login.clubMatchGroupMsg?.MatchGroup ?? [];

	/// <summary>From 1; 0 without a group.</summary>
	public static int Place => Group.ToList().FindIndex(static c => c.ClubId == Data.Login.myClubDataMsg?.Club?.ClubId) + 1;

	/// <summary>Two blanks when nothing remains.</summary>
	public static string TimeLeft => Wait is { } left ? $"{TextManager.Instance[Texts.ClubMatchEndsIn]} {left}" : "  ";

	/// <summary>Until the next match is drawn.</summary>
	public static string NextDraw => $"{TextManager.Instance[Texts.WaitingForClubDraw]}{(Wait is { } left ? $"\n{left}" : "")}";

	static string? Wait => Data.Login.clubRemainTime is > 0 and < double.MaxValue and var left ? TimeHelper.FormatWait(TimeSpan.FromSeconds(left)) : null;
}
