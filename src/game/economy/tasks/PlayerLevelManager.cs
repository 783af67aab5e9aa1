using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the player's level, which increases when they play matches.</summary>
public sealed class PlayerLevelManager : Singleton<PlayerLevelManager>, IGameMessageReceiver
{
	PlayerLevelRecord? record;
	PlayerLvUpRewardConfig? rewards;

	/// <summary>Whether the player has reached a new level that the game still has to announce.</summary>
	public bool Upgrade { get; set; }

	public int Level => record?.Level ?? 1;

	/// <summary>The number of matches that the player has played since they reached their current level.</summary>
	public int Exp => record?.CurLvMatchCount ?? 0;

	/// <summary>The number of matches that the player has played, including those that ended early because someone left.</summary>
	public int MatchesPlayed => record?.MatchTatalCount ?? 0;

	/// <summary>The player's level as shown on the screen, which only increases when the new level is announced.</summary>
	public int LastLevel => Upgrade ? Level - 1 : Level;

	/// <summary>Whether to explain player levels. True when the player has just reached a new level for the first time.</summary>
	public bool EnableGuide => Upgrade && LastLevel == 1;

	public int GetUpgradeExp(int lv) => LevelRule.MatchesNeeded(lv);

	/// <summary>Returns the global id of the chest for the next player level, or 0 if the server hasn't sent the level rewards.</summary>
	public uint GetRewardId() => (LastLevel, rewards) switch
	{
		(_, null) => 0,
		(1, _) => rewards.Lv1RewardId,
		( > 1, { Rewards: { Count: > 0 } rewardCycle }) => rewardCycle[(LastLevel - 1) % rewardCycle.Count].RewardId,
		_ => 0,
	};

	public void RequestLvUpReward() => Game.Instance.SendExternalMsg(new RequestPlayerLvUpReward());

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case PlayerLvUpRewardConfig config:
				rewards = config;
				break;
			case PlayerLevelRecord current:
				record = current;
				break;
			case PlayerLevelUpgrade upgrade:
				record = upgrade.Current ?? record;
				Upgrade = true;
				break;
		}
	}
}
