namespace ZT4.Client;

/// <summary>The coins that the player earns over time from their league.</summary>
public static class LeagueBonus
{
	/// <summary>How long league coins accumulate, in seconds. After that, the player must collect them to earn more.</summary>
	public const long FullAfterSeconds = 8 * 60 * 60;

	/// <summary>The player can collect the league bonus as soon as it exceeds this number of coins.</summary>
	public const int MinCoins = 30;

	public static long ElapsedSeconds => Math.Max(0, TimeHelper.utcNow - DataCenter.Instance.Login.LastGetLeagueRewardTime);

	public static bool IsFull => ElapsedSeconds >= FullAfterSeconds;

	/// <summary>How full the league bonus is, from 0 to 1.</summary>
	public static float Progress => Math.Min(1, ElapsedSeconds / (float)FullAfterSeconds);

	/// <summary>The coins that have accumulated since the player last collected the league bonus.</summary>
	public static int Coins
	{
		get
		{
			var league = DataCenter.Instance.Login.leagueInfoList.Find(static l => l.LeagueLv == DataCenter.Instance.Login.playerLeagueLevel);
			return league == null ? 0 : (int)Math.Ceiling(Math.Min(ElapsedSeconds, FullAfterSeconds) * (decimal)league.CoinAwardPerM / 60);
		}
	}

	public static bool CanCollect => Coins > MinCoins;
}
