using Base;
using Engine;
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace ZT4;

/// <summary>Stores the selected stadium, and the number of players in each stadium.</summary>
public sealed class StadiumManager : Singleton<StadiumManager>, IGameMessageReceiver
{
	const uint NotLoaded = 100;

	/// <summary>The highest stadium ID with a player count.</summary>
	const int CountedStadiums = 8;

	uint selectedStadiumId = NotLoaded;
	List<StadiumItem>? stadiumItems;

	// The displayed player count of each stadium, which approaches the real count step by step.
	readonly Dictionary<int, int> evaluateStadiumPlayerCounts = [];

	public StadiumsPlayerCountMsg? PlayerCountMsg { get; private set; }

	static int UnlockedCount => DataCenter.Instance.UnlockedMaxStaNum;

	public uint SelectedStadiumId
	{
		get
		{
			// Check that the selected stadium is still unlocked, because the player may have switched accounts.
			if (selectedStadiumId != NotLoaded && (UnlockedCount == 0 || selectedStadiumId <= UnlockedCount))
				return selectedStadiumId;
			// Use the first stadium until the server has sent the player's unlocked stadiums.
			if (UnlockedCount == 0)
				return 1;
			selectedStadiumId = (uint)SavedSettings.GetInt("SelectedStadiumId", DataCenter.Instance.AnnouncedStadium);
			if (selectedStadiumId == 0 || selectedStadiumId > UnlockedCount)
				selectedStadiumId = (uint)UnlockedCount;
			return selectedStadiumId;
		}
	}

	public void SetSelectedStadiumId(uint stadiumId)
	{
		if (stadiumId >= 1 && stadiumId <= UnlockedCount)
		{
			selectedStadiumId = stadiumId;
			return;
		}
		selectedStadiumId = (uint)Math.Max(1, Math.Min(selectedStadiumId, UnlockedCount));
		Log.Error($"[StadiumManager] SetSelectedStadiumId : {stadiumId}");
	}

	public IReadOnlyList<StadiumItem> StadiumItems
	{
		get
		{
			if (stadiumItems is not { Count: > 0 })
				stadiumItems = [.. DataCenter.Instance.AllStadiumsData.Stadiums];
			return stadiumItems;
		}
	}

	public StadiumItem? GetStadiumItem(uint stadiumId) => StadiumItems.FirstOrDefault(s => s.Id == stadiumId);

	public StadiumItem? GetSelectedStadiumItem() => GetStadiumItem(SelectedStadiumId);

	public string GetSelectedStadiumName() => GetSelectedStadiumItem() is { } stadium ? TextManager.Instance[stadium.Name] : "";

	/// <summary>
	/// Returns the name of the stadium with this number, counted from 1. Returns an empty string if there is no such stadium.
	/// </summary>
	public string getStadiumNameByLevel(int level) =>
		level >= 1 && level <= StadiumItems.Count ? TextManager.Instance[StadiumItems[level - 1].Name] : "";

	/// <summary>Returns the text that tells the player which stadium unlocks an item or a feature.</summary>
	public string GetUnlockText(int level) => TextManager.Instance.Fill(Texts.UnlocksAtStadium, getStadiumNameByLevel(level));

	public string GetStadiumIconPath(uint stadiumId) => StadiumHelper.GetStadiumIconPath(stadiumId);

	public string GetStadiumBgPath(uint stadiumId) => StadiumHelper.GetStadiumBgPath(GetStadiumItem(stadiumId));

	public void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpLoadstadiums:
				SelectNewlyUnlocked();
				// The server regards this stadium as announced, so only send a new one after the announcement.
				var announcedStadium = Math.Min(SelectedStadiumId, (uint)DataCenter.Instance.AnnouncedStadium);
				Game.Instance.SendExternalMsg(new StadiumsPlayerCountMsg { SelectedStadiumId = announcedStadium });
				break;
			case OPCODE_GAME.OpStadiumPlayreCount:
				var isFirstMessage = PlayerCountMsg == null;
				PlayerCountMsg = message as StadiumsPlayerCountMsg;
				if (isFirstMessage)
					for (var id = 1; id <= CountedStadiums; id++)
						evaluateStadiumPlayerCounts[id] = GetRealPlayerCount(id);
				break;
		}
	}

	/// <summary>Selects a new stadium when the hub announces it.</summary>
	void SelectNewlyUnlocked()
	{
		if (DataCenter.Instance.HasNewStadium || SavedSettings.GetInt("LastMaxStadiumId", 1) == UnlockedCount)
			return;
		selectedStadiumId = (uint)UnlockedCount;
		SavedSettings.Set("LastMaxStadiumId", UnlockedCount);
	}

	public int GetRealPlayerCount(int id) => Math.Max(1, PlayerCountMsg?.PlayerCount.ElementAtOrDefault(id - 1) ?? 1);

	/// <summary>
	/// Returns the largest step by which the displayed number of players in a stadium may change. It approaches the real number in several
	/// steps.
	/// </summary>
	public int GetDeltaMax(int count)
	{
		var max = 10;
		for (; count >= 10; count /= 10)
			max *= 10;
		return max;
	}

	/// <summary>Moves the displayed player counts of all stadiums one step towards the real ones.</summary>
	public void ReEvaluatePlayerCount()
	{
		if (PlayerCountMsg == null)
			return;
		for (var id = 1; id <= CountedStadiums; id++)
		{
			var shownCount = evaluateStadiumPlayerCounts.GetValueOrDefault(id);
			var difference = GetRealPlayerCount(id) - shownCount;
			var maxStep = GetDeltaMax(shownCount);
			if (Math.Abs(difference) > maxStep)
				difference = (int)((difference < 0 ? -1 : 1) * (0.9f + 0.1f * Chance.Visual.NextSingle()) * (maxStep - 1));
			evaluateStadiumPlayerCounts[id] = shownCount + difference;
		}
	}

	/// <summary>
	/// Returns how many players are in a stadium, as shown on its card. The stadium's ShowedOnlinePlayer value can exaggerate this number.
	/// </summary>
	public int GetStadiumPlayerCount(int id)
	{
		if (PlayerCountMsg == null)
			return 0;
		var shownCount = evaluateStadiumPlayerCounts.GetValueOrDefault(id);
		var factor = Math.Max(1, GetStadiumItem((uint)id)?.ShowedOnlinePlayer ?? 1);
		return shownCount * factor + Chance.Visual.Next(shownCount < 2 ? 0 : 1 - factor, factor);
	}
}
