using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the player's level. Players advance by playing matches, and get a chest for each new level.</summary>
public sealed class PlayerLevelManager : Singleton<PlayerLevelManager>, IGameMessageReceiver
{
	PlayerLevelRecord? record;
	PlayerLvUpRewardConfig? rewards;

	/// <summary>Whether the player has reached a new level but hasn't closed the window about it yet.</summary>
	public bool Upgrade { get; set; }

	public int Level => record?.Level ?? 1;

	/// <summary>The number of matches that the player has played since the last level.</summary>
	public int Exp => record?.CurLvMatchCount ?? 0;

	/// <summary>The level that screens show. It doesn't change until the player has seen the window about the new level.</summary>
	public int LastLevel => Upgrade ? Level - 1 : Level;

	/// <summary>Whether to explain the new level. This only happens the first time.</summary>
	public bool EnableGuide => Upgrade && LastLevel == 1;

	/// <summary>Returns how many matches a player needs to complete a level.</summary>
	public int GetUpgradeExp(int lv) => LevelRule.MatchesNeeded(lv);

	/// <summary>
	/// Returns the global id of the chest for the completed level, or 0 if it's unknown. The first level has a special chest, and all
	/// others take turns.
	/// </summary>
	public uint GetRewardId() => (LastLevel, rewards) switch
	{
		(_, null) => 0,
		(1, _) => rewards.Lv1RewardId,
		( > 1, { Rewards: { Count: > 0 } turn }) => turn[(LastLevel - 1) % turn.Count].RewardId,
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
			case PlayerLevelUpgrade news:
				record = news.Current ?? record;
				Upgrade = true;
				break;
		}
	}
}
