using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player open the free chests of the day by watching a video or using an ad ticket.</summary>
public sealed class Win_FreeChest : UIWindowBase
{
	ChSChestData? chestData;

	static int OpenedCount
	{
		get => StoreManager.Instance.ChestFreeInfo?.FreeChestGotCount ?? 0;
		set
		{
			if (StoreManager.Instance.ChestFreeInfo is { } info)
				info.FreeChestGotCount = value;
		}
	}

	public static void Open(ChSChestData chest) => ViewManager.Instance.OpenWindow(WindowID.Win_FreeChest, [chest]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		chestData = paras.Get<ChSChestData>(0);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetText("TitleText", TextManager.Instance[Texts.FreeChest]);
		this.SetText("DescText", TextManager.Instance["TXT_Freetreasurechest_ rules"]);
		EventLog.LogEvent("store_freechest");
		if (OpenedCount < StoreManager.Instance.FreeChestGotLimit)
			Events.VideoOffered(VideoPlacement.FreeChest);
		Refresh();
		RefreshTime();
		RegisterTimer(1, RefreshTime, isLooped: true);
	}

	void Refresh()
	{
		AdTicketBox.Release();
		for (var i = 0; i < StoreManager.Instance.FreeChestGotLimit; i++)
			if (Node.FindChildRecursive($"Chest{i + 1}") is { } slot)
				ShowChest(slot, i + 1);
	}

	void ShowChest(Node slot, int number)
	{
		var (isOpened, isNext) = (number <= OpenedCount, number == OpenedCount + 1);
		slot.ReplaceText("Number", number.ToString(CultureInfo.CurrentCulture));
		slot.SetShown("GotText", isOpened);
		slot.SetShown("SelectImage", isNext);
		slot.SetShown("AdsButton", isNext);
		slot.Get<GrayImage>("ChestImage")?.SetGrayEnable(isOpened);
		if (!isNext || slot.Get<Button>("AdsButton") is not { } button)
			return;
		button.SetClick(WatchVideo);
		if (slot.FindChildRecursive("AdTicketRoot") is { } ticketRoot)
			AdTicketBox.Init(ticketRoot, () =>
			{
				Events.TicketChosen(VideoPlacement.FreeChest);
				OpenChest();
			});
	}

	void RefreshTime()
	{
		var secondsLeft = (long)(StoreManager.Instance.ChestFreeInfo?.RefreshTime ?? 0) - TimeHelper.utcNow;
		this.SetText("RefreshText", $"{(string)TextManager.Instance[Texts.RefreshesIn]} {TimeHelper.GetRemainTime(secondsLeft)}");
	}

	void WatchVideo() => VC_StoreChestPrefab.WatchVideo(OpenChest);

	void OpenChest()
	{
		if (chestData == null)
			return;
		RequestChest(chestData);
		Refresh();
	}

	/// <summary>Requests a free chest from the server.</summary>
	internal static void RequestChest(ChSChestData chest)
	{
		OpenedCount++;
		Game.Instance.SendExternalMsg(new ChSShopChestMsg { ChestLvId = chest.ChestLvId, Count = 1, Type = BuyType.Ads });
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// The client counts a free chest as opened before the server responds. If the server refuses to open the chest, this message
		// corrects the number. Update the window, so that the player can try again.
		if (message is FreeChestInfoMsg)
			Refresh();
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
	}
}
