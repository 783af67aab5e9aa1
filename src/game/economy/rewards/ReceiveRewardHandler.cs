using System.Collections;
using Engine;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Shows what was granted, then opens the chests among it one after the other. Grants that come meanwhile wait.</summary>
public sealed class ReceiveRewardHandler : Singleton<ReceiveRewardHandler>
{
	readonly Queue<(PackageItem[] Items, int VipLevel)> grants = [];
	readonly Queue<ChestContent> chests = [];
	Routine? showing;

	/// <summary>Runs once, after the last step of the next grant.</summary>
	public static Action? endAction { get; set; }

	/// <summary>While the game loads nobody would see it.</summary>
	static bool Busy => !Game.Instance.AleradyEnterGame || ViewManager.Instance.IsWindowOpen(WindowID.Win_RecieveGifts) || ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow);

	/// <param name="vipLevel">above 0 they tell of this level among the regular customers</param>
	public static void HandleGiftpackageReward(IEnumerable<PackageItem> rewards, int vipLevel = 0)
	{
		Instance.grants.Enqueue(([.. rewards], vipLevel));
		if (Instance.showing is null or { Done: true })
			Instance.showing = MonoHelper.StartRoutine(Instance.ShowAll());
	}

	IEnumerator ShowAll()
	{
		while (grants.Count > 0)
		{
			while (Busy)
				yield return null;
			var (items, vipLevel) = grants.Dequeue();
			Show(items, vipLevel);
		}
	}

	void Show(PackageItem[] rewards, int vipLevel)
	{
		List<VC_GiftItem> gifts = [];
		foreach (var item in rewards)
		{
			var type = ECSIndexHelper.Instance.GetSecondIndexInfo(item.Id)?.IndexType ?? default;
			if (type == IndexType.ChestDrop && gifts.Find(g => g.id == item.Id) is { } known)
				known.Add((int)item.Count);
			else
				gifts.Add(new((int)item.Id, (int)item.Count));
			if (item.Content != null)
				chests.Enqueue(item.Content);
		}
		var streak = ActivityManager.Instance;
		if (streak.IsStreakCompleteRewardRequest && chests.Count == 0)
		{
			streak.IsStreakCompleteRewardRequest = false;
			return;
		}
		// The wheel's prize is the show itself.
		if (vipLevel > 0 || ViewManager.Instance.TryGetWindow<Win_Lottery>() is { Node.ActiveInTree: true })
			Win_RecieveGifts.Open(gifts, OpenChest, vipLevel);
		else
			RewardFlight.Tell(gifts, OpenChest);
	}

	void OpenChest() => OpenChests(chests, () =>
	{
		var end = endAction;
		endAction = null;
		end?.Invoke();
	});

	/// <summary>Opens one after the other, then goes on.</summary>
	public static void OpenChests(Queue<ChestContent> chests, Action then)
	{
		if (!chests.TryDequeue(out var chest))
		{
			then();
			return;
		}
		while (chests.TryPeek(out var next) && next.ChestLvId == chest.ChestLvId)
			chest = Together(chest, chests.Dequeue());
		Open((uint)chest.ChestLvId, chest, () => OpenChests(chests, then));
	}

	static ChestContent Together(ChestContent one, ChestContent other)
	{
		DailyTaskManager.Instance.ReqeustCompleteDailyTask(DailyTaskType.DailyTaskChest);
		var both = one.Clone();
		both.MergeFrom(other);
		(both.Coin, both.Diamond) = (one.Coin + other.Coin, one.Diamond + other.Diamond);
		return both;
	}

	/// <summary>Opens a chest that is named by its global id. Without one the player goes on at once.</summary>
	/// <param name="opened">he has just pressed "Open"</param>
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
