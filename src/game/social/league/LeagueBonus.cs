namespace ZT4.Client;

/// <summary>The coins that the player's league saves up for him since he last took them, for eight hours at most.</summary>
public static class LeagueBonus
{
	public const long FullAfter = 8 * 60 * 60;

	/// <summary>Below this there is nothing to take yet.</summary>
	public const int MinCoins = 30;

	public static long Elapsed => Math.Max(0, TimeHelper.utcNow - DataCenter.Instance.Login.LastGetLeagueRewardTime);

	public static bool Full => Elapsed >= FullAfter;

	/// <summary>0 to 1.</summary>
	public static float Progress => Math.Min(1, Elapsed / (float)FullAfter);

	/// <summary>Rounded up, as the server pays it.</summary>
	public static int Coins => DataCenter.Instance.Login.leagueInfoList.Find(l => l.LeagueLv == DataCenter.Instance.Login.playerLeagueLevel) is { } league
		? (int)Math.Ceiling(Math.Min(Elapsed, FullAfter) * (decimal)league.CoinAwardPerM / 60)
		: 0;

	public static bool CanCollect => Coins > MinCoins;
}
