using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Shows what was granted, then opens the chests among it one after the other.</summary>
public static class ReceiveRewardHandler
{
	static readonly Queue<ChestContent> chests = [];

	/// <summary>Runs once, after the last step of the next grant.</summary>
	public static Action? endAction { get; set; }

	public static void HandleGiftpackageReward(IEnumerable<PackageItem> rewards)
	{
		chests.Clear();
		List<VC_GiftItem> gifts = [];
		foreach (var item in rewards)
		{
			var type = ECSIndexHelper.Instance.GetSecondIndexInfo(item.Id)?.IndexType ?? default;
			if (type == IndexType.ChestDrop && gifts.Find(g => g.id == item.Id) is { } known)
				known.number += (int)item.Count;
			else
				gifts.Add(new((int)item.Id, (int)item.Count, type));
			if (item.Content != null)
				chests.Enqueue(item.Content);
		}
		ViewManager.Instance.OpenWindow(WindowID.Win_RecieveGifts, false, gifts, new Action(OpenChest));
	}

	public static void OpenChest()
	{
		if (chests.TryDequeue(out var chest))
		{
			Show((uint)chest.ChestLvId, chest, OpenChest);
			return;
		}
		var end = endAction;
		endAction = null;
		end?.Invoke();
	}

	/// <summary>Opens a chest that is named by its global id. Without one the player goes on at once.</summary>
	public static void ShowChest(ChestContent? chest, Action next) =>
		Show(chest == null ? 0 : (uint)ECSIndexHelper.Instance.GetSecondIndex((uint)chest.ChestLvId), chest, next);

	static void Show(uint chestLvId, ChestContent? chest, Action next)
	{
		if (chest != null)
			ViewManager.Instance.OpenWindow(WindowID.Win_OpenChestShow, false, chestLvId, chest, next);
		if (ViewManager.Instance.IsWindowOpen(WindowID.Win_OpenChestShow))
			return;
		ViewManager.Instance.CloseCircleLoadingWindow();
		next();
	}
}
