namespace ZT4.Client;

/// <summary>Data about a single match. Each match creates a new session, so no values carry over.</summary>
public sealed class MatchSession
{
	/// <summary>Whether this is a friendly match to which one player has invited the other. It has no entry fee and no coin prize.</summary>
	public bool IsInviteFight { get; init; }

	/// <summary>How many rounds the two friends have agreed on.</summary>
	public uint InviteFightRounds { get; init; } = 3;

	public bool CanUseSkill { get; set; } = true;

	/// <summary>The player's coins before they paid the entry fee, or null if unknown.</summary>
	public uint? CoinsBefore { get; set; }

	/// <summary>Whether the player had energy left at the start of the match. Without energy, the match has no reward.</summary>
	public bool HadEnergy { get; init; } = true;

	/// <summary>The name of the opponent that the player is waiting for. Empty if they aren't waiting for a particular opponent.</summary>
	public string AwaitedOpponent { get; set; } = "";

	/// <summary>Whether the invited opponent let the invitation time out, instead of declining it.</summary>
	public bool OpponentDidNotAnswer { get; set; }

	/// <summary>The player's level before the match, and how many matches they had played at that level.</summary>
	public (int Level, int Matches) ProgressBefore { get; set; } = Progress;

	public static (int Level, int Matches) Progress => (PlayerLevelManager.Instance.Level, PlayerLevelManager.Instance.Exp);

	/// <summary>
	/// How many coins the player has gained in this match so far, including the entry fee, raised stakes and bonuses. Negative if they have
	/// lost coins.
	/// </summary>
	public int CoinsGained => IsInviteFight || CoinsBefore is not { } before ? 0 : (int)(Coins - before);

	/// <summary>
	/// Whether the server has announced that the match has no reward, because the player had no energy or the two players have met too often
	/// today.
	/// </summary>
	public bool HasNoReward { get; set; }

	/// <summary>Whether the player has paid an entry fee.</summary>
	public bool HasStake => CoinsGained < 0;

	public static uint Coins => DataCenter.Instance.MyPlayerMsg?.BasicData?.CoinCount ?? 0;

	/// <summary>Whether the match has ended or the connection was lost. Match messages that arrive later are ignored.</summary>
	public bool IsOver { get; set; }

	public bool Won { get; set; }

	/// <summary>Whether the match was cancelled because the two clients disagreed about a shot for the second time.</summary>
	public bool HasNoWinner { get; set; }

	/// <summary>How many of the local player's shots missed the goal over the bar or beside the posts.</summary>
	public int WideShots { get; set; }

	/// <summary>How many of the local player's missed shots were too hard.</summary>
	public int OverhitShots { get; set; }

	/// <summary>How many times the local player didn't shoot before the time ran out.</summary>
	public int TimedOutShots { get; set; }

	/// <summary>The local player's mistake as keeper for each goal they conceded.</summary>
	public List<KeeperMistake> KeeperMistakes { get; init; } = [];

	/// <summary>Whether the list of emojis is open.</summary>
	public bool isOpenEmotion { get; set; }

	/// <summary>Whether the player has sent an emoji since the robot's last one. This makes the robot more likely to send another.</summary>
	public bool HaveUseEmotion { get; set; }

	/// <summary>How many replays have been shown in this match.</summary>
	public int ReplayCount { get; set; }

	/// <summary>Whether the player has closed the rewards window. This stops the fireworks.</summary>
	public bool AreRewardsClosed { get; set; }
}
