/*
 * Offers a video while the remaining count is at least 1, and otherwise hides itself. A click
 * starts the video, whose callback opens the loading window and then requests the reward.
 */
using Engine;

namespace ZT4.Client;

/// <summary>A button that plays a video and rewards the player with cards for an item.</summary>
public sealed class EquipAdsButton : Component
{
	protected override void OnEnabled() => Show();

	public void Show()
	{
		if (Get<Button>() is not { } button)
			return;
		button.SetClick(WatchVideo);
		if (AdsManager.Instance.GetAdsRemainCount(AdsManager.EquipAdsId) < 1)
		{
			Node.Active = false;
			return;
		}
		button.Interactable = true;
		this.SetText("DescText", TextManager.Instance[Texts.GetCardsForVideo]);
		// Reached only when the button stays visible, so a hidden button isn't reported as an
		// offer.
		Events.VideoOffered(VideoPlacement.Equipment);
	}

	static void WatchVideo()
	{
		AdsManager.Instance.WatchVideo(VideoPlacement.Equipment, static () =>
		{
			ViewManager.Instance.OpenCircleLoadingWindow();
			AdsManager.Instance.RequestAdsReward(AdsManager.EquipAdsId, true);
		});
	}
}
