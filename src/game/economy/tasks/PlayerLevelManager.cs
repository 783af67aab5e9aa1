using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The player's level: it rises with matches played, and each new one brings a chest.</summary>
public sealed class PlayerLevelManager : Singleton<PlayerLevelManager>, IGameMessageReceiver
{
	PlayerLevelRecord? record;
	PlayerLvUpRewardConfig? rewards;

	/// <summary>A level was completed, and its window has not been closed yet.</summary>
	public bool Upgrade { get; set; }

	public int Level => record?.Level ?? 1;

	/// <summary>Matches played in this level.</summary>
	public int Exp => record?.CurLvMatchCount ?? 0;

	/// <summary>The level that the player still sees himself in.</summary>
	public int LastLevel => Upgrade ? Level - 1 : Level;

	/// <summary>The first new level is explained.</summary>
	public bool EnableGuide => Upgrade && LastLevel == 1;

	/// <summary>Matches that a level needs.</summary>
	public int GetUpgradeExp(int lv) => LevelRule.MatchesNeeded(lv);

	/// <summary>The chest for the level that was completed; 0 if none is known. From the second level on they come in turn.</summary>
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
