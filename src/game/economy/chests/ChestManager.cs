using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Stores the available types of chests, and how many chests the player has.</summary>
public sealed partial class ChestManager : Singleton<ChestManager>, IGameMessageReceiver
{
	public const string ICON_PATH = "UI/Icons/";

	const int POS_COUNT = 4, Minute = 60, SecondsOfDay = 86400;

	ChestAndConfigMsg? configs;
	bool configLoaded, playerChestDataLoaded, tickStarted;
	float lastTime;
	long next_reset_free_time;

	/// <summary>Whether the server has sent the types of chests and the player's own chests.</summary>
	public bool Inited => configLoaded && playerChestDataLoaded;

	public ChestRecord chestRecord { get; } = new();

	/// <summary>The number of free chests and league chests that the player can open.</summary>
	public int RedTipChest { get; private set; }

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgGameServerConnectSucess }:
				configLoaded = playerChestDataLoaded = false;
				break;
			case ChestAndConfigMsg all:
				(configs, configLoaded) = (all, true);
				break;
			case ChestRecordMsg record:
				Load(record);
				break;
			case GainGoalDiffMsg goals:
				chestRecord.SetLeagueCount(goals.OwnedCount);
				UpdateBadgeCount();
				break;
			case GainChestMsg { Succeeded: true, Pos: < 0 or >= POS_COUNT } gained when GetChestType(gained.Id) == ChestType.Free:
				chestRecord.SetFreeCount(gained.FreeOwnedCount);
				UpdateBadgeCount();
				break;
			case OpenChestMsg { Succeeded: true, Pos: < 0 or >= POS_COUNT } opened:
				RemoveOpened(opened.Id);
				break;
			case ResetMsg { Type: ResetMsg.Types.Type.FreeChest } reset:
				// If the computer's clock is ahead of the server's, the client may think that new free chests are already available, and
				// request them every second. To avoid this, wait at least a minute between two requests.
				next_reset_free_time = Math.Max(reset.ResetTime, TimeHelper.utcNow + Minute);
				break;
		}
	}

	void Load(ChestRecordMsg record)
	{
		playerChestDataLoaded = tickStarted = true;
		chestRecord.SetFreeCount(record.FreeOwnedCount);
		chestRecord.SetLeagueCount(record.LeagueOwnedCount);
		next_reset_free_time = record.NextResetFreeTime;
		UpdateBadgeCount();
	}

	void UpdateBadgeCount() => RedTipChest = chestRecord.free_owner_count + chestRecord.league_owned_count;

	void RemoveOpened(uint id)
	{
		if (id == GetLeagueId())
			chestRecord.SetLeagueCount(chestRecord.league_owned_count - 1);
		else if (id == GetFreeId())
			chestRecord.SetFreeCount(chestRecord.free_owner_count - 1);
		else
			return;
		RedTipChest--;
	}

	/// <summary>Requests the new free chests when a new day starts.</summary>
	public void Update(float deltaTime)
	{
		if (!tickStarted || (lastTime += deltaTime) < 1)
			return;
		lastTime = 0;
		if (TimeHelper.utcNow <= next_reset_free_time)
			return;
		next_reset_free_time += SecondsOfDay;
		Game.Instance.SendExternalMsg(new ResetMsg { Type = ResetMsg.Types.Type.FreeChest });
	}

	public void RequestChestRecord() => Game.Instance.SendExternalMsg(new ChestRecordMsg());
}
