using System.Collections;
using Engine;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Shows the player's new rewards, and then opens the chests among them.</summary>
public sealed class ReceiveRewardHandler : Singleton<ReceiveRewardHandler>
{
	/// <param name="Chests">The chests that the player hasn't opened yet</param>
	sealed record Grant(uint Player, PackageItem[] Items, int VipLevel, Queue<ChestContent> Chests)
	{
		public bool Begun { get; set; }

		/// <summary>Whether the player has already seen these rewards. If so, the game continues by opening the chests among them.</summary>
		public bool Read { get; set; }
	}

	readonly List<Grant> grants = [];
	Routine? showing;

	/// <summary>Called once after the player has seen their new rewards and opened the chests among them.</summary>
	public static Action? endAction { get; set; }

	/// <summary>Whether new rewards have to wait, for example because the game is still loading.</summary>
	static bool Busy => !Game.Instance.AleradyEnterGame || Clock.Scale == 0 || ViewManager.Instance.CurrentViewID == ViewID.DisconnectView
		|| ViewManager.Instance.IsWindowOpen(WindowID.Win_RecieveGifts) || ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow);

	/// <summary>Whether the player is in a match, where windows with new rewards would hide the pitch.</summary>
	static bool InMatch => FrameManager.Instance.InBattle || ViewManager.Instance.CurrentViewID is ViewID.MatchView or ViewID.CourtPreview or ViewID.RoundPreviewView
		or ViewID.GameView7 or ViewID.RoundResultView or ViewID.PvePrepareView;

	static bool IsHubFree => ViewManager.Instance is { CurrentViewID: ViewID.MainView, windowsCount: 0 };

	/// <summary>Shows new rewards to the player as soon as possible.</summary>
	/// <param name="vipLevel">The VIP level for which the player gets the rewards, or 0 for other rewards</param>
	public static void HandleGiftpackageReward(IEnumerable<PackageItem> rewards, int vipLevel = 0)
	{
		PackageItem[] items = [.. rewards];
		Instance.Enqueue(new(DataCenter.Instance.MyId, items, vipLevel, new(items.Select(static i => i.Content).OfType<ChestContent>())));
	}

	void Enqueue(Grant grant)
	{
		grants.Add(grant);
		if (showing is null or { Done: true })
			showing = MonoHelper.StartRoutine(ShowAll());
	}

	IEnumerator ShowAll()
	{
		while (grants.Count > 0)
		{
			// If rewards arrive during a match, don't show them until the player is back in the hub.
			if (InMatch)
				grants.ForEach(static g => g.Begun = true);
			else if (!Busy)
			{
				// Remove rewards that belong to the previous account, because the player may have switched accounts.
				grants.RemoveAll(static g => g.Player != DataCenter.Instance.MyId);
				if ((grants.Find(static g => !g.Begun) ?? (IsHubFree ? grants.FirstOrDefault() : null)) is { } next)
					Show(next);
			}
			yield return null;
		}
	}

	void Show(Grant grant)
	{
		grant.Begun = true;
		if (grant.Read)
		{
			OpenChests();
			return;
		}
		List<VC_GiftItem> gifts = [];
		foreach (var item in grant.Items)
		{
			var type = ECSIndexHelper.Instance.GetSecondIndexInfo(item.Id)?.IndexType ?? default;
			if (type == IndexType.ChestDrop && gifts.Find(g => g.id == item.Id) is { } known)
				known.Add((int)item.Count);
			else
				gifts.Add(new((int)item.Id, (int)item.Count));
		}
		var streak = ActivityManager.Instance;
		if (streak.IsStreakCompleteRewardRequest && grant.Chests.Count == 0)
		{
			streak.IsStreakCompleteRewardRequest = false;
			grants.Remove(grant);
			return;
		}
		// Always list VIP rewards and prizes of the lucky wheel in a window. Otherwise, coins and diamonds would only appear as flying icons.
		if (grant.VipLevel > 0 || ViewManager.Instance.TryGetWindow<Win_Lottery>() is { Node.ActiveInTree: true })
			Win_RecieveGifts.Open(gifts, OpenChests, grant.VipLevel);
		else
			RewardFlight.Show(gifts, OpenChests);

		void OpenChests()
		{
			grant.Read = true;
			OpenNext(grant, () =>
			{
				var end = endAction;
				endAction = null;
				end?.Invoke();
			});
		}
	}

	/// <summary>Opens the player's chests one after the other.</summary>
	public static void OpenChests(Queue<ChestContent> chests, Action then)
	{
		Grant grant = new(DataCenter.Instance.MyId, [], 0, chests) { Begun = true, Read = true };
		Instance.OpenNext(grant, then);
		if (chests.Count > 0)
			Instance.Enqueue(grant);
	}

	/// <summary>Opens the next chest, together with all identical ones that directly follow it.</summary>
	void OpenNext(Grant grant, Action then)
	{
		if (!grant.Chests.TryPeek(out var first))
		{
			grants.Remove(grant);
			then();
			return;
		}
		ChestContent[] alike = [.. grant.Chests.TakeWhile(c => c.ChestLvId == first.ChestLvId)];
		Open((uint)first.ChestLvId, alike.Aggregate(Merge), () =>
		{
			foreach (var _ in alike)
				grant.Chests.Dequeue();
			OpenNext(grant, then);
		});
	}

	static ChestContent Merge(ChestContent one, ChestContent other)
	{
		DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskChest);
		var both = one.Clone();
		both.MergeFrom(other);
		(both.Coin, both.Diamond) = (one.Coin + other.Coin, one.Diamond + other.Diamond);
		return both;
	}

	/// <summary>Shows the animation of opening a chest.</summary>
	/// <param name="opened">True to skip the closed chest, because the player has already clicked on "Open"</param>
	public static void ShowChest(ChestContent? chest, Action next, bool opened = false) =>
		Open(chest == null ? 0 : (uint)ECSIndexHelper.Instance.GetSecondIndex((uint)chest.ChestLvId), chest, next, opened);

	static void Open(uint chestLvId, ChestContent? chest, Action next, bool opened = false)
	{
		if (chest != null)
			OpenChestShow.Open(chestLvId, chest, next, opened);
		if (ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow))
			return;
		ViewManager.Instance.CloseCircleLoadingWindow();
		next();
	}
}
