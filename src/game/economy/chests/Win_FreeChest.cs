using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The free chests of the day in a row: those that were taken, and the next one for a film or a ticket. Takes the chest.</summary>
public sealed class Win_FreeChest : UIWindowBase
{
	const float GuideDelay = 0.5f;

	ChSChestData? chestData;
	Button? currAdsButton;
	bool isGuide;

	static int Taken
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
		this.SetText("TitleText", TextManager.Instance["TXT_00148"]);
		isGuide = Archive.GetGuidLevel() == GuidLevel.GotoBuyChest;
		this.SetText("DescText", TextManager.Instance[isGuide ? "TXT_00626" : "TXT_Freetreasurechest_ rules"]);
		if (isGuide)
			WindowStartCourtine(MengXinGuide());
		else
		{
			EventLog.LogEvent("store_freechest");
			if (Taken < StoreManager.Instance.FreeChestGotLimit)
				Events.FilmOffered(FilmPlace.FreeChest);
		}
		Refresh();
		RefreshTime();
		RegisterTimer(1, RefreshTime, isLooped: true);
	}

	void Refresh()
	{
		AdTicketBox.Release();
		for (var i = 0; i < StoreManager.Instance.FreeChestGotLimit; i++)
			if (Node.Find($"Chest{i + 1}") is { } place)
				Fill(place, i + 1);
	}

	void Fill(Node place, int number)
	{
		var (taken, next) = (number <= Taken, number == Taken + 1);
		place.Write("Number", number.ToString(CultureInfo.CurrentCulture));
		place.SetShown("GotText", taken);
		place.SetShown("SelectImage", next);
		place.SetShown("AdsButton", next);
		place.Get<GrayImage>("ChestImage")?.SetGrayEnable(taken);
		if (!next || place.Get<Button>("AdsButton") is not { } button)
			return;
		currAdsButton = button;
		button.Node.SetShown("AdImage", !isGuide);
		// The word takes the film's place.
		if (isGuide && button.Label is { } word)
			word.Node.LocalPosition = word.Node.LocalPosition with { X = 0 };
		button.SetClick(isGuide ? TakeInGuide : WatchVideo);
		if (!isGuide && place.Find("AdTicketRoot") is { } tickets)
			AdTicketBox.Init(tickets, () =>
			{
				Events.TicketChosen(FilmPlace.FreeChest);
				OpenChest();
			});
	}

	void RefreshTime() => this.SetText("RefreshText",
		$"{(string)TextManager.Instance["TXT_00549"]} {TimeHelper.GetRemainTime((long)(StoreManager.Instance.ChestFreeInfo?.RefreshTime ?? 0) - TimeHelper.utcNow)}");

	void WatchVideo() => VC_StoreChestPrefab.WatchVideo(OpenChest);

	void TakeInGuide()
	{
		Archive.SetGuidLevel(GuidLevel.SelectTourMatch);
		OpenChest();
		CloseWindow();
	}

	void OpenChest()
	{
		if (chestData == null)
			return;
		Taken++;
		Refresh();
		Game.Instance.SendExternalMsg(new ChSShopChestMsg { ChestLvId = chestData.ChestLvId, Count = 1, Type = BuyType.Ads });
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// A film that the server did not count gives the chest back.
		if (message is FreeChestInfoMsg)
			Refresh();
	}

	IEnumerator MengXinGuide()
	{
		yield return Wait.Seconds(GuideDelay);
		Lesson.Hint(currAdsButton?.Node, direction: FingerGuide.MyDirection.down);
	}

	public override void OnClose()
	{
		base.OnClose();
		AdTicketBox.Release();
	}
}
