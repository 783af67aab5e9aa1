using Zt4Proto;

namespace ZT4.Client;

// Caches the player's career progress and energy, which the game server manages.
partial class PVEServer
{
	readonly List<PveLevelRocord> levelRecords = [];
	Timer? refreshTimer;
	bool refreshingEnergy;

	/// <summary>The player's career energy, which is needed to start career levels.</summary>
	public int energy { get; private set; }

	public void GainEnergy(PveGainEnergyMsg gain) => energy = gain.Count;

	/// <summary>When the next point of energy started to regenerate, in Unix seconds.</summary>
	public long energyRecoverStartTime { get; set; }

	public int energyLimitBase { get; private set; }

	public int dailyEnergyMax => energyLimitBase + (DataCenter.Instance.Login.goodsData?.PveEnergyLimitAdd ?? 0);

	/// <summary>How long a point of energy takes to regenerate, in seconds.</summary>
	public int energyRefreshInterval { get; private set; }

	/// <summary>How many points of career energy the player has received for watching videos today.</summary>
	public int adsRecoverCnt { get; private set; }

	/// <summary>How many points of career energy the player can receive per day for watching videos.</summary>
	public int adsRecoverEnergyMax { get; private set; }

	/// <summary>How long the player must wait before they can watch another video to get career energy, in seconds.</summary>
	public int adsRecoverInterval { get; private set; }

	public long lastAdsRecoverTime { get; private set; }

	/// <summary>
	/// Whether players who run out of career energy are offered ways to continue, such as watching a video. Otherwise, they are only told to
	/// come back later.
	/// </summary>
	public bool energyReset { get; private set; }

	/// <summary>How many more times today the player can watch a video to continue after losing a career task.</summary>
	public int RemainAdsCount { get; private set; }

	public void HandleRestartLevel(PveRestartLevelMsg answer) => RemainAdsCount = answer.RemainAdsCount;

	/// <summary>
	/// Whether the player can continue after losing a career task, by watching a video or using an ad ticket. The daily limit for videos
	/// doesn't apply to ad tickets.
	/// </summary>
	public bool CanContinue => RemainAdsCount > 0 || AdTicketBox.HasTicket();

	/// <summary>Whether to notify the player that they have career energy again, after they had run out of it.</summary>
	public bool recoverEnergyFlag { get; set; }

	/// <summary>Whether the energy for the current career level is refunded if the player leaves now.</summary>
	bool isEnergyRefundable;

	/// <summary>Whether the player would have to restart the career level, and pay for it again, if they left now.</summary>
	public bool LosesProgressOnLeave => currLevel is { } task
		&& (LevelFinished ? task.complete ? !isEnergyRefundable && NextLevelInfo?.baseNum == task.baseNum : task.subNum > 1 : !isEnergyRefundable);

	/// <summary>The number of career levels that the player has won.</summary>
	int levelsWon;

	/// <summary>The number of tasks in the first unfinished career level for which the server has already paid the reward.</summary>
	int tasksRewarded;

	/// <summary>How much power is added to the player's shots in career mode.</summary>
	int powerUp = 20;

	/// <summary>The highest career level that the player has reached.</summary>
	public int PlayerBaseLevel { get; private set; } = 1;

	/// <summary>The level where the career map last showed the player, or 0 if it hasn't been opened yet.</summary>
	public int MapLevel { get; private set; }

	public void SetMapLevel(int level) => MapLevel = level;

	public void LoadRecord(PveLevelRecordMsg record)
	{
		energyLimitBase = record.DailyEnergyMax;
		(energy, energyRecoverStartTime, energyRefreshInterval) = (record.Energy, record.EnergyRecoverStartTime, record.EnergyRefreshInterval);
		(adsRecoverCnt, lastAdsRecoverTime) = (record.AdsRecoverCnt, record.LastAdsRecoverTime);
		(adsRecoverEnergyMax, adsRecoverInterval) = (record.AdsRecoverEnergyMax, record.AdsRecoverInterval);
		energyReset = record.EnergyReset;
		(levelsWon, tasksRewarded) = (record.BaseNumComplete, record.SubNumPaid);
		if (record.SkilpMatchLoseCount > 0)
			skipMatchLoseCount = record.SkilpMatchLoseCount;
		if (record.PowerUp > 0)
			powerUp = record.PowerUp;

		// The server also sends the career progress at midnight. If the player is in the middle of a career level, keep their progress in it.
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE || currLevel == null)
			UpdateProgress();
		if (levels.Count == 0)
			return;
		RemainAdsCount = record.RemainAdsCount;

		// After a disconnect, the server may never respond to the last request for regenerated energy. Allow a new request, otherwise the player
		// would get no more energy.
		refreshingEnergy = false;
		Timer.Cancel(refreshTimer);
		refreshTimer = Timer.Register(1, RefreshEnergy, isLooped: true);
	}

	void UpdateProgress()
	{
		levelRecords.Clear();
		if (levels.Count == 0)
			return;
		foreach (var level in levels)
			levelRecords.Add(new(level.baseNum, level.subNum, HasWon(level.baseNum)));
		currLevel = levelRecords.Find(static r => !r.complete) ?? levelRecords[^1];
		// Select the first level that the player hasn't won according to the server, because the server pays no rewards for the levels after it.
		PlayerBaseLevel = selectBaseLevel = currLevel.baseNum;
		isEnergyRefundable = false;
	}

	/// <summary>Whether all career levels have been won, even if one of them is being played again.</summary>
	public bool AllLevelComplete() => levels.TrueForAll(l => l.baseNum <= levelsWon);

	public PveLevelRocord? GetLevelRecord(int baseNum, int subNum) => levelRecords.Find(r => r.baseNum == baseNum && r.subNum == subNum);

	public bool HasWon(int baseNum) => baseNum <= levelsWon;

	/// <summary>Returns the rewards for the last task of a level, or an empty list if the level has been won before.</summary>
	public List<PveLevelReward> GetRewards(int baseNum) => HasWon(baseNum) ? [] : levels.FindLast(l => l.baseNum == baseNum)?.rewards ?? [];

	public List<PveLevelRocord> GetLevelRecords(int baseNum) => levelRecords.FindAll(r => r.baseNum == baseNum);

	/// <summary>Asks the server to add a point of career energy when one has regenerated.</summary>
	public void RefreshEnergy()
	{
		if (!refreshingEnergy && energy < dailyEnergyMax && TimeHelper.utcNow - energyRecoverStartTime >= energyRefreshInterval)
			RequestRefreshEnergy();
	}

	/// <summary>Whether the career level that is starting has cost energy.</summary>
	public bool EnergySpent { get; private set; }

	public void ResetEnergySpent() => EnergySpent = false;

	// Always apply the values in the server's response. Even if the server has refused the request, they are the player's current values.

	public void HandleConsumeEnergy(PveConsumeEnergyMsg answer) =>
		(energy, energyRecoverStartTime, isEnergyRefundable, EnergySpent) =
			(answer.Enery, answer.EnergyRecoverStartTime, answer.ErrCode == 0, answer.ErrCode == 0);

	public void HandleRefreshEnergy(PveRefreshEnergyMsg answer)
	{
		refreshingEnergy = false;
		recoverEnergyFlag |= energy == 0 && answer.Enery == 1;
		(energy, energyRecoverStartTime) = (answer.Enery, answer.EnergyRecoverStartTime);
	}

	public void HandleRecoverEnergyByAds(PveRecoverEnergyByAdsMsg answer)
	{
		(energy, adsRecoverCnt, lastAdsRecoverTime) = (answer.Enery, answer.AdsRecoverCnt, answer.LastAdsRecoverTime);
		Events.CareerEnergyReceived();
	}

	public void HandleResetEnergy(PveResetEnergyMsg answer) => (energy, energyReset) = (answer.Energy, answer.EnergyReset);

	// Requests

	static Connection ServerConnection => Connection.Instance;

	public void RequestConsumeEnergy() => ServerConnection.Send(new PveConsumeEnergyMsg());

	public void RequestRefreshEnergy()
	{
		refreshingEnergy = true;
		ServerConnection.Send(new PveRefreshEnergyMsg());
	}

	public void RequestRecoverEnergyByAds() => ServerConnection.Send(new PveRecoverEnergyByAdsMsg());

	public void RequestRestartLevel() => ServerConnection.Send(new PveRestartLevelMsg());

	/// <summary>Tells the game server that the player has used a skill, because the server stores how many skills they have left.</summary>
	public void RequestUseSkill(UseSkillMsg skillMessage)
	{
		UsedSkill = true;
		var isShooter = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;
		ServerConnection.Send(new PveUseSkillMsg { UseSkillMsg = skillMessage, IsShooter = isShooter });
	}

	/// <summary>Updates the attributes of both players, and adds the career's power bonus to those of the local player.</summary>
	public void ApplyPlayerData()
	{
		// Recalculate the attributes first, otherwise the power bonus would be added again in each career task.
		Player.ApplyAttributesOfBothPlayers();
		if (powerUp < 1 || Player.GetMyPlayer() is not { } me)
			return;
		var settings = GameConfigurations.Instance;
		settings.SetMyConfig("Stat_Power", settings.GetMyConfig<float>("Stat_Power") + powerUp);
		me.RecalEnhancedAbiliteis();
	}
}
