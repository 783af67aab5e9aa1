using Engine;

namespace ZT4.Client;

/// <summary>Brings cards of the item for a film.</summary>
public sealed class EquipAdsButton : Component
{
	const string Kind = "激励视频", Place = "解锁物品";

	protected override void OnEnabled() => Show();

	public void Show()
	{
		if (Get<Button>() is not { } button)
			return;
		button.SetClick(Watch);
		if (AdsManager.Instance.GetAdsRemainCount(EquipPartButton.EquipmentAd) < 1)
		{
			Node.Active = false;
			return;
		}
		button.Interactable = true;
		this.SetText("DescText", TextManager.Instance["TXT_01009"]);
		SdkLogManager.LogAdButtonShowEvent(Kind, AdsManager.Instance.getAdsCodeId(), Place, 0);
	}

	static void Watch()
	{
		EventLog.LogEvent("rewarded_click", "position", "Equipment");
		SdkLogManager.LogAdButtonClickEvent(Kind, AdsManager.Instance.getAdsCodeId(), Place, "获得装备");
		AdsManager.Instance.WatchVideo(static () =>
		{
			ViewManager.Instance.OpenCircleLoadingWindow();
			AdsManager.Instance.RequestAdsReward(EquipPartButton.EquipmentAd, -1, true);
		}, null, null, AdsManager.Instance.GetAdCodeIdByIndex(0), 10000);
	}
}
