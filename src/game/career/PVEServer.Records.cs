using Zt4Proto;

namespace ZT4.Client;

// The player's progress and energy: the game server keeps them, here stands a copy.
partial class PVEServer
{
	readonly List<PveLevelRocord> levelRecords = [];
	Timer? refreshTimer;
	bool refreshingEnergy;

	/// <summary>What a chapter costs.</summary>
	public int energy { get; private set; }

	public void GainEnergy(PveGainEnergyMsg gain) => energy = gain.Count;

	/// <summary>UTC seconds from which the next point counts.</summary>
	public long energyRecoverStartTime { get; set; }

	public int energyLimitBase { get; private set; }

	public int dailyEnergyMax => energyLimitBase + (DataCenter.Instance.Login.goodsData?.PveEnergyLimitAdd ?? 0);

	/// <summary>Seconds for a point.</summary>
	public int energyRefreshInterval { get; private set; }

	/// <summary>Points got by video today, the most of them, and the seconds between two.</summary>
	public int adsRecoverCnt { get; private set; }

	public int adsRecoverEnergyMax { get; private set; }

	public int adsRecoverInterval { get; private set; }

	public long lastAdsRecoverTime { get; private set; }

	/// <summary>More can be had when it has run out.</summary>
	public bool energyReset { get; private set; }

	/// <summary>How often a lost level may go on today after a film.</summary>
	public int RemainAdsCount { get; private set; }

	public void HandleRestartLevel(PveRestartLevelMsg answer) => RemainAdsCount = answer.RemainAdsCount;

	/// <summary>Tickets are no films: they count apart.</summary>
	public bool CanContinue => RemainAdsCount > 0 || AdTicketBox.HasTicket();

	/// <summary>Energy has come back, and the player has not seen it yet.</summary>
	public bool recoverEnergyFlag { get; set; }

	/// <summary>Paid, and no task won for it yet: the server gives it back.</summary>
	bool isEnergyRefundable;

	/// <summary>
	/// Who leaves now begins the level anew, and pays for it again. He loses nothing before he has won a task, nor when the level is won.
	/// </summary>
	public bool LosesProgressOnLeave => currLevel is { } task
		&& (LevelFinished ? task.complete ? !isEnergyRefundable && NextLevelInfo?.baseNum == task.baseNum : task.subNum > 1 : !isEnergyRefundable);

	/// <summary>Levels that the server knows as won, and the tasks of the next one that it has paid. It pays only for those after them.</summary>
	int levelsWon, tasksPaid;

	/// <summary>Added to the power of his shots in career levels.</summary>
	int powerUp = 20;

	/// <summary>The furthest chapter that he has reached.</summary>
	public int PlayerBaseLevel { get; private set; } = 1;

	/// <summary>Where the map showed the player last; 0 before it has.</summary>
	public int MapLevel { get; private set; }

	public void SetMapLevel(int level) => MapLevel = level;

	public void LoadRecord(PveLevelRecordMsg record)
	{
		energyLimitBase = record.DailyEnergyMax;
		(energy, energyRecoverStartTime, energyRefreshInterval) = (record.Energy, record.EnergyRecoverStartTime, record.EnergyRefreshInterval);
		(adsRecoverCnt, lastAdsRecoverTime) = (record.AdsRecoverCnt, record.LastAdsRecoverTime);
		(adsRecoverEnergyMax, adsRecoverInterval) = (record.AdsRecoverEnergyMax, record.AdsRecoverInterval);
		energyReset = record.EnergyReset;
		(levelsWon, tasksPaid) = (record.BaseNumComplete, record.SubNumPaid);
		if (record.SkilpMatchLoseCount > 0)
			skipMatchLoseCount = record.SkilpMatchLoseCount;
		if (record.PowerUp > 0)
			powerUp = record.PowerUp;

		// At midnight it comes into the middle of a level, which goes on as it stands.
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE || currLevel == null)
			UpdateProgress();
		if (levels.Count == 0)
			return;
		RemainAdsCount = record.RemainAdsCount;

		// An answer that the broken link swallowed must not stop the energy for good.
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
		// What he had chosen may be a level whose win the server never heard of, and nothing would be paid there.
		PlayerBaseLevel = selectBaseLevel = currLevel.baseNum;
		isEnergyRefundable = false;
	}

	/// <summary>Also while a level that was won before is played again.</summary>
	public bool AllLevelComplete() => levels.TrueForAll(l => l.baseNum <= levelsWon);

	public PveLevelRocord? GetLevelRecord(int baseNum, int subNum) => levelRecords.Find(r => r.baseNum == baseNum && r.subNum == subNum);

	public bool HasWon(int baseNum) => baseNum <= levelsWon;

	/// <summary>What the level's last task pays; nothing when the level was won before.</summary>
	public List<PveLevelReward> GetRewards(int baseNum) => HasWon(baseNum) ? [] : levels.FindLast(l => l.baseNum == baseNum)?.rewards ?? [];

	public List<PveLevelRocord> GetLevelRecords(int baseNum) => levelRecords.FindAll(r => r.baseNum == baseNum);

	/// <summary>Asks for the point that is due; only the server adds it.</summary>
	public void RefreshEnergy()
	{
		if (!refreshingEnergy && energy < dailyEnergyMax && TimeHelper.utcNow - energyRecoverStartTime >= energyRefreshInterval)
			RequestRefreshEnergy();
	}

	/// <summary>The level that begins has cost some. It has not when its first task is tried again.</summary>
	public bool EnergySpent { get; private set; }

	public void ResetEnergySpent() => EnergySpent = false;

	// Answers. Whatever they hold is true, also after a refusal.

	public void HandleConsumeEnergy(PveConsumeEnergyMsg answer) =>
		(energy, energyRecoverStartTime, isEnergyRefundable, EnergySpent) = (answer.Enery, answer.EnergyRecoverStartTime, answer.ErrCode == 0, answer.ErrCode == 0);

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

	static Connection Link => Connection.Instance;

	public void RequestConsumeEnergy() => Link.Send(new PveConsumeEnergyMsg());

	public void RequestRefreshEnergy()
	{
		refreshingEnergy = true;
		Link.Send(new PveRefreshEnergyMsg());
	}

	public void RequestRecoverEnergyByAds() => Link.Send(new PveRecoverEnergyByAdsMsg());

	public void RequestRestartLevel() => Link.Send(new PveRestartLevelMsg());

	/// <summary>The game server counts what is used in a level too.</summary>
	public void RequestUseSkill(UseSkillMsg use)
	{
		UsedSkill = true;
		Link.Send(new PveUseSkillMsg { UseSkillMsg = use, IsShooter = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING });
	}

	/// <summary>Starts from the player's own values, so that it counts once.</summary>
	public void ApplyPlayerData()
	{
		Player.ApplyBothAttributes();
		if (powerUp < 1 || Player.GetMyPlayer() is not { } me)
			return;
		var settings = GameConfigurations.Instance;
		settings.SetMyConfig("Stat_Power", settings.GetMyConfig<float>("Stat_Power") + powerUp);
		me.RecalEnhancedAbiliteis();
	}
}
