using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>
/// Shows the player's new rewards, and then opens the chests among them. Keeps each reward until the player has seen it, even if its window
/// closes early or the game is restarted. The hub shows the remaining rewards.
/// </summary>
public sealed class ReceiveRewardHandler : Singleton<ReceiveRewardHandler>
{
	/// <summary>Types of rewards that the server sends in a GainRewardMsg. All others have an empty type.</summary>
	const string Vip = "vip", Career = "career", Answer = "answer";

	/// <summary>
	/// How long the hub must be free before it shows remaining rewards, in seconds. After a window has closed, another one may open
	/// shortly.
	/// </summary>
	const float HubDelay = 0.2f;

	/// <summary>A reward that the player hasn't seen yet.</summary>
	sealed record PendingReward(UnseenReward Reward)
	{
		/// <summary>
		/// Whether the reward isn't shown automatically before the player is in the hub, because a page has shown it or is about to.
		/// </summary>
		public bool WaitsForHub { get; set; }

		/// <summary>Called after the player has seen the reward. Not called if the page that requested the reward has closed.</summary>
		public Action? OnSeen { get; set; }

		public bool ClosesOthers { get; set; }

		/// <summary>Whether another window has already listed these rewards.</summary>
		public bool AlreadySeen { get; init; }

		/// <summary>Whether the player has already clicked on "Open", so that the first chest doesn't have to wait for them.</summary>
		public bool Opened { get; set; }
	}

	readonly List<PendingReward> pendingRewards = [];
	Routine? showRoutine;

	/// <summary>The player to whom the rewards belong.</summary>
	uint playerId;

	/// <summary>The last numbered reward that has arrived from the server.</summary>
	uint lastId;

	/// <summary>Since when the hub has been free, in seconds of real time. Null while it isn't.</summary>
	float? hubFreeSince;

	/// <summary>
	/// Whether a page has just shown the rewards in a response from the server. The server repeats them directly after the response, in
	/// case the player has left the page.
	/// </summary>
	bool isResponseShown;

	/// <summary>Called once after the player has seen their new rewards and opened the chests among them.</summary>
	public static Action? endAction { get; set; }

	/// <summary>Whether new rewards have to wait, for example because the game is still loading.</summary>
	static bool MustWait => !Game.Instance.AleradyEnterGame || Clock.Scale == 0
		|| ViewManager.Instance.CurrentViewID == ViewID.DisconnectView
		|| ViewManager.Instance.IsWindowOpen(WindowID.Win_RecieveGifts) || ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow);

	/// <summary>Whether the player is in a match, where windows with new rewards would hide the pitch.</summary>
	static bool InMatch => FrameManager.Instance.InBattle || ViewManager.Instance.CurrentViewID is ViewID.MatchView or ViewID.CourtPreview
		or ViewID.RoundPreviewView or ViewID.GameView7 or ViewID.RoundResultView or ViewID.PvePrepareView;

	/// <summary>Whether the hub can show remaining rewards, because the player has no window open and no invitation to answer.</summary>
	static bool IsHubFree => ViewManager.Instance is { CurrentViewID: ViewID.MainView, windowsCount: 0 } && !MessageBox.IsOpen
		&& !ChatManager.Instance.HasFriendInvitation && FightToast.Current == null && BlockWindow.Instacne == null;

	// New rewards

	/// <summary>Shows new rewards to the player as soon as possible.</summary>
	public static void HandleGiftpackageReward(IEnumerable<PackageItem> rewards) => Instance.AddFromResponse(CreatePending(rewards));

	/// <summary>Shows new rewards to the player, and then opens their chests.</summary>
	/// <param name="onSeen">Called after the player has seen the rewards. Not called if the page that requested them has closed</param>
	/// <param name="alreadySeen">Whether another window has already listed the rewards</param>
	public static void Show(IEnumerable<VC_GiftItem> gifts, IEnumerable<ChestContent>? chests = null, Action? onSeen = null,
		bool closeOther = false, bool alreadySeen = false)
	{
		UnseenReward reward = new() { Items = { gifts.Select(ToPackageItem) }, Chests = { chests ?? [] } };
		Instance.AddFromResponse(new(reward) { OnSeen = onSeen, ClosesOthers = closeOther, AlreadySeen = alreadySeen });
	}

	/// <summary>Opens the player's chests one after the other.</summary>
	/// <param name="opened">Whether the player has already clicked on "Open"</param>
	public static void OpenChests(IReadOnlyCollection<ChestContent> chests, Action onSeen, bool opened = false)
	{
		if (chests.Count > 0)
			Instance.AddFromResponse(new(new() { Chests = { chests }, IsListed = true }) { OnSeen = onSeen, Opened = opened });
		else
			onSeen();
	}

	/// <summary>Holds back new rewards that the player will see later, for example when the lucky wheel stops.</summary>
	/// <returns>A function that shows the rewards</returns>
	public static Action HoldBack(IEnumerable<PackageItem> rewards)
	{
		var pending = CreatePending(rewards);
		pending.WaitsForHub = true;
		Instance.AddFromResponse(pending);
		return () =>
		{
			pending.WaitsForHub = false;
			Instance.ShowNext();
		};
	}

	/// <summary>Shows the rewards of the career level that the player has just won.</summary>
	/// <param name="gifts">The rewards of the level, without the contents of chests</param>
	public static void ShowCareerRewards(IEnumerable<VC_GiftItem> gifts, Action onSeen)
	{
		if (Instance.pendingRewards.FindLast(static g => g.Reward.GainType == Career) is { } pending)
		{
			(pending.OnSeen, pending.ClosesOthers) = (onSeen, true);
			// Older servers only send the chests among the rewards.
			pending.Reward.Items.Clear();
			pending.Reward.Items.Add(gifts.Select(ToPackageItem));
			Instance.Show(pending);
		}
		else
			Win_RecieveGifts.Open(gifts, onSeen, closeOther: true);
	}

	static PackageItem ToPackageItem(VC_GiftItem gift) => new() { Id = (uint)gift.id, Count = (uint)gift.number };

	static PendingReward CreatePending(IEnumerable<PackageItem> rewards, string type = "")
	{
		UnseenReward reward = new() { GainType = type };
		foreach (var item in rewards)
		{
			reward.Items.Add(new PackageItem { Id = item.Id, Count = item.Count });
			if (item.Content != null)
				reward.Chests.Add(item.Content);
		}
		return new(reward) { OnSeen = RunEndAction, WaitsForHub = type == Career };
	}

	static void RunEndAction()
	{
		var action = endAction;
		endAction = null;
		action?.Invoke();
	}

	void AddFromResponse(PendingReward pending)
	{
		isResponseShown = true;
		Add(pending);
	}

	void Add(PendingReward pending)
	{
		LoadForCurrentPlayer();
		pendingRewards.Add(pending);
		Save();
		ShowNext();
		StartShowing();
	}

	// Messages from the server

	/// <summary>Shows rewards that the server has sent, and confirms that they have arrived.</summary>
	public static void Receive(GainRewardMsg message)
	{
		if (message.Id != 0)
			Instance.Confirm(message.Id);
		// Don't show a reward again if the page that requested it has just shown the response.
		if (message.GainType == Answer && Instance.isResponseShown)
			Instance.isResponseShown = false;
		// A reward without an id is itself the response to a request, so the server repeats it.
		else if (message.Id == 0)
			Instance.AddFromResponse(CreatePending(message.Rewards, message.GainType));
		else
			Instance.Add(CreatePending(message.Rewards, message.GainType));
	}

	/// <summary>
	/// Called when the server responds to a heartbeat. It responds in order, so it has already repeated the rewards that a page has shown.
	/// </summary>
	public static void OnHeartbeatAnswered() => Instance.isResponseShown = false;

	void Confirm(uint id)
	{
		LoadForCurrentPlayer();
		lastId = Math.Max(lastId, id);
		Save();
		Game.Instance.SendExternalMsg(new GainRewardMsg { Id = lastId });
	}

	/// <summary>
	/// After each login, requests the rewards that the server couldn't deliver, and shows those that the player hasn't seen yet.
	/// </summary>
	public void Continue()
	{
		LoadForCurrentPlayer();
		Game.Instance.SendExternalMsg(new GainRewardMsg { Id = lastId });
		StartShowing();
	}

	// Saved rewards

	const string KeyPrefix = "Rewards_";

	static string Key(uint playerId) => KeyPrefix + playerId;

	/// <summary>Whether a setting contains a player's unseen rewards. They are kept while another player uses the game.</summary>
	public static bool IsSetting(string key) => key.StartsWith(KeyPrefix, StringComparison.Ordinal);

	/// <summary>Deletes the rewards of an earlier player with the same id, who used a different server.</summary>
	public static void Reset(uint newPlayer) => SavedSettings.Set(Key(newPlayer), "");

	/// <summary>Loads the rewards of the current player if another player was logged in before.</summary>
	void LoadForCurrentPlayer()
	{
		if (playerId == DataCenter.Instance.MyId)
			return;
		playerId = DataCenter.Instance.MyId;
		var saved = Load(playerId);
		lastId = saved.LastId;
		pendingRewards.Clear();
		pendingRewards.AddRange(saved.Rewards.Select(static reward => new PendingReward(reward) { WaitsForHub = true }));
	}

	static UnseenRewards Load(uint playerId)
	{
		try
		{
			return UnseenRewards.Parser.ParseFrom(Convert.FromBase64String(SavedSettings.GetText(Key(playerId))));
		}
		catch (Exception e) when (e is FormatException or InvalidProtocolBufferException)
		{
			Base.Log.Warn($"The unseen rewards are damaged: {e.Message}");
			return new();
		}
	}

	void Save()
	{
		UnseenRewards unseen = new() { LastId = lastId, Rewards = { pendingRewards.Select(static g => g.Reward) } };
		SavedSettings.Set(Key(playerId), Convert.ToBase64String(unseen.ToByteArray()));
	}

	// Showing rewards

	void StartShowing()
	{
		if (pendingRewards.Count > 0 && showRoutine is null or { Done: true })
			showRoutine = MonoHelper.StartRoutine(ShowAll());
	}

	IEnumerator ShowAll()
	{
		while (pendingRewards.Count > 0)
		{
			ShowNext();
			yield return null;
		}
	}

	void ShowNext()
	{
		LoadForCurrentPlayer();
		hubFreeSince = IsHubFree ? hubFreeSince ?? Clock.RealNow : null;
		// If rewards arrive during a match, don't show them until the player is back in the hub.
		if (InMatch)
			pendingRewards.ForEach(static g => g.WaitsForHub = true);
		if (InMatch || MustWait)
			return;

		if (pendingRewards.Find(IsDue) is { } next)
			Show(next);
		else if (Clock.RealNow - hubFreeSince >= HubDelay && pendingRewards.Count > 0)
			ShowInHub(pendingRewards[0]);
	}

	void ShowInHub(PendingReward pending)
	{
		// The page that the reward is from has closed, so don't run its callback. But if the player has won the whole career, show their
		// cup.
		var hasWonCareer = pending.Reward.GainType == Career && PVEServer.Instance.AllLevelComplete();
		pending.OnSeen = hasWonCareer ? static () => Win_CareerWon.Open(MenuPlayer.PlayIdle) : RunEndAction;
		Show(pending);
	}

	// Show rewards for a new VIP level later, so that the player first sees what they have bought.
	static bool IsDue(PendingReward pending) =>
		!pending.WaitsForHub && (pending.Reward.GainType != Vip || ViewManager.Instance.windowsCount == 0);

	void Show(PendingReward pending)
	{
		pending.WaitsForHub = true;
		if (pending.Reward.IsListed)
		{
			OpenNext(pending);
			return;
		}
		List<VC_GiftItem> gifts = [];
		foreach (var item in pending.Reward.Items)
		{
			var type = ECSIndexHelper.Instance.GetSecondIndexInfo(item.Id)?.IndexType ?? default;
			if (type == IndexType.ChestDrop && gifts.Find(g => g.id == item.Id) is { } sameChest)
				sameChest.Add((int)item.Count);
			else
				gifts.Add(new((int)item.Id, (int)item.Count));
		}
		var streak = ActivityManager.Instance;
		if (streak.IsStreakCompleteRewardRequest && pending.Reward.Chests.Count == 0)
		{
			streak.IsStreakCompleteRewardRequest = false;
			Remove(pending);
			return;
		}
		// Always list VIP rewards and prizes of the lucky wheel in a window. Otherwise, coins and diamonds would only appear as flying
		// icons.
		var isVip = pending.Reward.GainType == Vip;
		if (isVip || ViewManager.Instance.TryGetWindow<Win_Lottery>() is { Node.ActiveInTree: true })
			Win_RecieveGifts.Open(gifts, OpenChests, isVip ? VipLevel(pending) : 0, pending.ClosesOthers);
		else
			RewardFlight.Show(gifts, OpenChests, pending.ClosesOthers, pending.AlreadySeen);

		void OpenChests()
		{
			pending.Reward.IsListed = true;
			Save();
			OpenNext(pending);
		}
	}

	/// <summary>
	/// Returns the VIP level for which the player gets a reward. If they have reached several levels, the last reward is for the current
	/// one.
	/// </summary>
	int VipLevel(PendingReward pending) =>
		DataCenter.Instance.Login.CurrVipLevel
			- pendingRewards.Skip(pendingRewards.IndexOf(pending) + 1).Count(static g => g.Reward.GainType == Vip);

	void Remove(PendingReward pending)
	{
		pendingRewards.Remove(pending);
		Save();
	}

	/// <summary>Opens the next chest, together with all identical ones that directly follow it.</summary>
	void OpenNext(PendingReward pending)
	{
		var chests = pending.Reward.Chests;
		if (chests.Count == 0)
		{
			Remove(pending);
			pending.OnSeen?.Invoke();
			return;
		}
		ChestContent[] identicalChests = [.. chests.TakeWhile(c => c.ChestLvId == chests[0].ChestLvId)];
		var opened = pending.Opened;
		pending.Opened = false;
		OpenChestShow.Open((uint)identicalChests[0].ChestLvId, identicalChests.Aggregate(Merge), Next, opened);

		void Next()
		{
			foreach (var _ in identicalChests)
				chests.RemoveAt(0);
			Save();
			OpenNext(pending);
		}
	}

	static ChestContent Merge(ChestContent first, ChestContent second)
	{
		DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskChest);
		var merged = first.Clone();
		merged.MergeFrom(second);
		(merged.Coin, merged.Diamond) = (first.Coin + second.Coin, first.Diamond + second.Diamond);
		return merged;
	}
}
