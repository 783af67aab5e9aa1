using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The player's level and what each level brings.</summary>
public sealed partial class PlayerLevelManager : Singleton<PlayerLevelManager>, IGameMessageReceiver
{
	PlayerLevelRecord? record;

	/// <summary>A level was completed, and its window has not been closed yet.</summary>
	public bool Upgrade;

	public int Level => record?.Level ?? 1;

	/// <summary>Matches played in this level.</summary>
	public int Exp => record?.CurLvMatchCount ?? 0;

	/// <summary>Matches that a level needs.</summary>
	public int GetUpgradeExp(int lv) => Math.Clamp(lv + 1, 2, 4);

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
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
