using Engine;

namespace ZT4.Client;

// The player's tutorial progress, which is saved with their account. Don't change the slot numbers, because existing accounts use them.
partial class Archive
{
	const string GuidLevelKey = "GuidLevel";

	static readonly Dictionary<GuidLevel, GuidLevel> nextSteps = new()
	{
		[GuidLevel.GotoBuyChest] = GuidLevel.SelectTourMatch,
		[GuidLevel.SelectTourMatch] = GuidLevel.FirsMatch,
		[GuidLevel.FirsMatch] = GuidLevel.ShowCartas,
		[GuidLevel.ShowCartas] = GuidLevel.SelectSkill,
		[GuidLevel.SelectSkill] = GuidLevel.UseSkill,
		[GuidLevel.UseSkill] = GuidLevel.AfterSelectStudium,
	};

	public static GuidLevel GetGuidLevel() => (GuidLevel)ReadNumber(0, GuidLevelKey);

	public static void SetGuidLevel(GuidLevel level) => DataCenter.Instance.Login.SaveTutorialProgress(0, (int)level);

	public static bool GetHaveGuideChest() => ReadCompleted(1, "HaveGuideChest");

	public static void SetHaveGuideChest() => WriteSlot(1, 1);

	public static bool GetClubHaveGuided() => ReadFlag(2, "ClubGuided");

	public static void SetClubHaveGuided(int value) => WriteSlot(2, value);

	/// <summary>Whether the player has never opened the skills page.</summary>
	public static bool GetFirstOpenSkill() => ReadFirstTime(3, "firstSkillShowTip");

	public static void SetFirstOpenSkill() => WriteSlot(3, 1);

	public static bool GetFirstOpenEquip() => ReadFirstTime(4, "firstEquipShowTip");

	public static void SetFirstOpenEquip() => WriteSlot(4, 1);

	public static bool GetFirstOpenStore() => ReadFirstTime(5, "firstStoreShowTip");

	public static void SetFirstOpenStore() => WriteSlot(5, 1);

	public static bool GetFirstOpenRank() => ReadFirstTime(6, "firstRankShowTip");

	public static void SetFirstOpenRank() => WriteSlot(6, 1);

	public static bool GetFirstOpenTask() => ReadFirstTime(7, "firstTaskShowTip");

	public static void SetFirstOpenTask() => WriteSlot(7, 1);

	public static bool GetFirstOpenClub() => ReadFirstTime(8, "firstClubShowTip");

	public static void SetFirstOpenClub() => WriteSlot(8, 1);

	public static bool GetFirstOpenActivity() => ReadFirstTime(9, "firstActivityShowTip");

	public static void SetFirstOpenActivity() => WriteSlot(9, 1);

	public static bool GetMainViewUseSkillOver() => ReadCompleted(10, "GetMainViewUseSkillOver");

	public static void SetMainViewUseSkillOver() => WriteSlot(10, 1);

	public static bool GetShowTask() => ReadFlag(11, "ShowTask");

	public static void SetShowTask(int value) => WriteSlot(11, value);

	public static bool GetCompleteTask() => ReadFlag(12, "CompleteTask");

	public static void SetCompleteTask(int value) => WriteSlot(12, value);

	public static bool GetShowActivity() => ReadFlag(13, "ShowActivity");

	public static void SetShowActivity(int value) => WriteSlot(13, value);

	/// <summary>Returns the progress of the league tutorial: 1 if it's due, 2 if it has started, 3 if it's finished.</summary>
	public static int GetLeagueGuideStep() => ReadNumber(14, "HaveShowLeagueGuide");

	public static void SetLeagueIsGuideStep(int value) => WriteSlot(14, value);

	public static int GetChestGuideLevel() => ReadNumber(15, "ChestGuidedLevel");

	public static void SetChestGuideLevel(int value) => WriteSlot(15, value);

	public static int GetChestGuidedStep() => ReadNumber(16, "ChestGuidedStep");

	public static void SetChestGuidedStep(int value) => WriteSlot(16, value);

	/// <summary>
	/// Whether the player has already seen the league's reward window: 1 for yes, 0 for no. Tutorial progress is stored as numbers.
	/// </summary>
	public static int GetLeagueReward() =>
		LegacyValue("LeagueGuideNotificationGuideOver") != 0 ? MoveLegacyValue(17, "LeagueGuideNotificationGuideOver", 1) : ReadSlot(17);

	public static void SetLeagueReward() => WriteSlot(17, 1);

	/// <summary>
	/// Whether the player can double the reward for a won match without watching a video. Each player can do this only once, after their first
	/// win.
	/// </summary>
	public static bool GetFirstAfterMatchAdsReward() => ReadFirstTime(18, "FirstAfterMatchAdsReward");

	public static void SetFirstAfterMatchAdsReward() => WriteSlot(18, 1);

	public static int GetStartEquip() => ReadNumber(19, "StartEquipButtonGuide");

	public static void SetStartEquip(int value) => WriteSlot(19, value);

	public static int GetEquipStep() => ReadNumber(20, "EquipButtonGuideStep");

	public static void SetEquipStep(int value) => WriteSlot(20, value);

	public static GoldenBallGuide GetGoldenBallGuide() => (GoldenBallGuide)ReadSlot(21);

	public static void SetGoldenBallGuide(GoldenBallGuide value) => WriteSlot(21, (int)value);

	/// <summary>Whether the tutorial still has to explain the daily tasks.</summary>
	public static bool GetTaskGuideDue() => ReadSlot(22) == 1;

	public static void SetTaskGuideDue(bool value) => WriteSlot(22, value ? 1 : 0);

	/// <summary>Whether the player has played a friendly match. These don't count towards the player's level.</summary>
	public static bool GetHasPlayedFriendly() => ReadSlot(23) == 1;

	public static void SetHasPlayedFriendly() => WriteSlot(23, 1);

	/// <summary>Whether the player has skipped the hints before their first match.</summary>
	public static bool GetHasSkippedFirstHints() => ReadSlot(24) == 1;

	public static void SetHasSkippedFirstHints() => WriteSlot(24, 1);

	/// <summary>If an older version of the game saved tutorial progress on this device, moves this progress to the player's account.</summary>
	public static void MoveOldProgress()
	{
		GetGuidLevel();
		GetHaveGuideChest();
		GetClubHaveGuided();
		GetFirstOpenSkill();
		GetFirstOpenEquip();
		GetFirstOpenStore();
		GetFirstOpenRank();
		GetFirstOpenTask();
		GetFirstOpenClub();
		GetFirstOpenActivity();
		GetMainViewUseSkillOver();
		GetShowTask();
		GetCompleteTask();
		GetShowActivity();
		GetLeagueGuideStep();
		GetChestGuideLevel();
		GetChestGuidedStep();
		GetLeagueReward();
		GetFirstAfterMatchAdsReward();
		GetStartEquip();
		GetEquipStep();
	}

	public static bool CanSkip(GuidLevel level) => nextSteps.ContainsKey(level);

	public static GuidLevel NextGuideLevel(GuidLevel level) => nextSteps[level];

	/// <summary>Skips the current step of the tutorial, unless the player must complete it.</summary>
	public static void SkipToNextGuide()
	{
		if (GetGuidLevel() is not GuidLevel.None and var level && CanSkip(level))
			SetGuidLevel(NextGuideLevel(level));
	}

	static int ReadSlot(int slot) => DataCenter.Instance.Login.TryGetTutorialProgress(slot, 0);

	static void WriteSlot(int slot, int value)
	{
		if (ReadSlot(slot) != value)
			DataCenter.Instance.Login.SaveTutorialProgress(slot, value);
	}

	static int LegacyValue(string key) => SavedSettings.GetInt(key);

	static int MoveLegacyValue(int slot, string key, int? fixedValue = null)
	{
		var oldValue = LegacyValue(key);
		WriteSlot(slot, fixedValue ?? oldValue);
		SavedSettings.Set(key, 0);
		return oldValue;
	}

	/// <summary>Reads a slot that contains a number.</summary>
	static int ReadNumber(int slot, string key) => LegacyValue(key) != 0 ? MoveLegacyValue(slot, key) : ReadSlot(slot);

	/// <summary>Returns whether the player has completed a part of the tutorial.</summary>
	static bool ReadFlag(int slot, string key) => LegacyValue(key) != 0 ? MoveLegacyValue(slot, key) != 0 : ReadSlot(slot) == 1;

	/// <summary>
	/// Returns whether the player has completed a part of the tutorial. If an older version of the game saved any progress for this part on
	/// the device, the part counts as completed.
	/// </summary>
	static bool ReadCompleted(int slot, string key) => LegacyValue(key) != 0 ? MoveLegacyValue(slot, key, 1) != 0 : ReadSlot(slot) == 1;

	/// <summary>Returns whether the player still has to see a step of the tutorial.</summary>
	static bool ReadFirstTime(int slot, string key) => LegacyValue(key) != 0 ? MoveLegacyValue(slot, key, 1) == 0 : ReadSlot(slot) == 0;
}
