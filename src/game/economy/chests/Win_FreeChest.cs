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
			if (Node.FindChildRecursive($"Chest{i + 1}") is { } place)
				Fill(place, i + 1);
	}

	void Fill(Node place, int number)
	{
		var (taken, next) = (number <= OpenedCount, number == OpenedCount + 1);
		place.ReplaceText("Number", number.ToString(CultureInfo.CurrentCulture));
		place.SetShown("GotText", taken);
		place.SetShown("SelectImage", next);
		place.SetShown("AdsButton", next);
		place.Get<GrayImage>("ChestImage")?.SetGrayEnable(taken);
		if (!next || place.Get<Button>("AdsButton") is not { } button)
			return;
		button.SetClick(WatchVideo);
		if (place.FindChildRecursive("AdTicketRoot") is { } tickets)
			AdTicketBox.Init(tickets, () =>
			{
				Events.TicketChosen(VideoPlacement.FreeChest);
				OpenChest();
			});
	}

	void RefreshTime()
	{
		var left = (long)(StoreManager.Instance.ChestFreeInfo?.RefreshTime ?? 0) - TimeHelper.utcNow;
		this.SetText("RefreshText", $"{(string)TextManager.Instance[Texts.RefreshesIn]} {TimeHelper.GetRemainTime(left)}");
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
