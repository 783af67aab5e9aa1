namespace ZT4.Client;

/// <summary>What belongs to one match. The next one begins with a session of its own, so nothing of the last is left over.</summary>
public sealed class MatchSession
{
	/// <summary>A friendly match between players who invited each other: no fee, no coins.</summary>
	public bool IsInviteFight { get; init; }

	/// <summary>How many rounds they have agreed on.</summary>
	public uint InviteFightRounds { get; init; } = 3;

	public bool CanUseSkill { get; set; } = true;

	/// <summary>His purse before he paid to enter. Null while that is not known.</summary>
	public uint? CoinsBefore { get; set; }

	/// <summary>Without energy nothing is at stake.</summary>
	public bool HadEnergy { get; init; } = true;

	/// <summary>For whom he waits; empty where anybody is welcome.</summary>
	public string Friend { get; set; } = "";

	/// <summary>That one has let the whole time pass: he has not said no.</summary>
	public bool FriendDidNotAnswer { get; set; }

	/// <summary>The player's level, and his matches in it. One that was given up or is for the honour does not count.</summary>
	public (int Level, int Matches) ProgressBefore { get; set; } = Progress;

	public static (int Level, int Matches) Progress => (PlayerLevelManager.Instance.Level, PlayerLevelManager.Instance.Exp);

	/// <summary>What the match has brought or cost: stake, raises and bonuses are all in the purse already.</summary>
	public int CoinsGained => IsInviteFight || CoinsBefore is not { } before ? 0 : (int)(Coins - before);

	/// <summary>The server has said that there is nothing to win: he had no energy, or the two have met too often today.</summary>
	public bool HasNoReward { get; set; }

	/// <summary>He has paid to enter.</summary>
	public bool HasStake => CoinsGained < 0;

	public static uint Coins => DataCenter.Instance.MyPlayerMsg?.BasicData?.CoinCount ?? 0;

	/// <summary>It has found its end, or its link has broken. What still comes for it comes too late.</summary>
	public bool IsOver { get; set; }

	public bool Won { get; set; }

	/// <summary>The two games have told of two different balls twice, and the match has come to nothing.</summary>
	public bool HasNoWinner { get; set; }

	/// <summary>My shots that flew over the bar or past the posts.</summary>
	public int WideShots { get; set; }

	/// <summary>Those of them that were hit too hard.</summary>
	public int OverhitShots { get; set; }

	/// <summary>My kicks for which the time ran out.</summary>
	public int TimedOutShots { get; set; }

	/// <summary>For each ball that went in past me, what I did wrong.</summary>
	public List<KeeperMistake> KeeperMistakes { get; init; } = [];

	/// <summary>Whether the emojis to choose from are shown.</summary>
	public bool isOpenEmotion { get; set; }

	/// <summary>Whether the player has sent an emoji, which a robot may answer.</summary>
	public bool HaveUseEmotion { get; set; }

	/// <summary>Replays shown so far.</summary>
	public int ReplayCount { get; set; }

	/// <summary>The rewards' window was closed; the fireworks stop.</summary>
	public bool AreRewardsClosed { get; set; }
}
