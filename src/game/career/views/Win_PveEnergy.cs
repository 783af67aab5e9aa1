/*
 * Offers ways out of having no energy: watch a video, play online or go back. Refresh runs when
 * the window opens and then every second, deriving the countdown and the button's state from the
 * ad data in PVEServer. A server message that brings energy starts LateCloseWindow, and OnClose
 * then runs the opener's callback, unless PlayOnline has dropped it.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The window that opens when the player has no energy for a career level. It offers them a point of energy for watching a video.
/// </summary>
public sealed class Win_PveEnergy : UIWindowBase
{
	Button watchVideoButton = null!;
	Action? onBack;

	static PVEServer Career => PVEServer.Instance;

	static bool HasVideosLeft => Career.adsRecoverCnt < Career.adsRecoverEnergyMax;

	public static void Open(Action? onClosed = null) => ViewManager.Instance.OpenWindow(WindowID.Win_PveEnergy, [onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onBack = paras.Get<Action>(0);
		this.SetText("TitleText", TextManager.Instance["TXT_PVE_EnergyLack_Titile"]);
		this.SetText("Tip2Text", PveUtility.GetEnergyLackTip());
		this.SetText("TicketText", "+1");
		this.SetText("HealthPoint", $"{Career.energy}/{Career.dailyEnergyMax}");
		Node.Get<Button>("BackButton")!.SetClick(CloseWindow);
		Node.Get<Button>("OnlineButton")!.SetClick(PlayOnline);
		// Set this field before the first Refresh, which uses it.
		watchVideoButton = Node.Get<Button>("WatchVideoButton")!;
		watchVideoButton.SetClick(WatchVideo);
		Refresh();
		RegisterTimer(1, Refresh, isLooped: true);
		if (HasVideosLeft)
			Events.VideoOffered(VideoPlacement.CareerEnergy);
	}

	/// <summary>Starts an online match, which costs no career energy.</summary>
	void PlayOnline()
	{
		// Drop the callback before closing, because OnClose would otherwise run it while the
		// player is leaving for an online match.
		onBack = null;
		CloseWindow();
		ViewManager.Instance.CloseWindow(WindowID.Win_PVELevelSelect);
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			VC_PveBack.Open(HubMatch.PlayOnline);
		else
			HubMatch.PlayOnline();
	}

	public void Refresh()
	{
		PveUtility.ShowRemainTime(Node.Get<Text>("TipText"));
		// With a last video at 1000 and an interval of 300, 200 seconds are left at 1100. At 1300
		// the result is 0, which already enables the button.
		var secondsLeft = Career.lastAdsRecoverTime + Career.adsRecoverInterval - TimeHelper.utcNow;
		this.SetText("CountDownTimeText", PveUtility.MinutesAndSeconds(Math.Max(0, secondsLeft)), show: HasVideosLeft && secondsLeft > 0);
		this.SetText("FreeText", HasVideosLeft ? TextManager.Instance[Texts.FreeForVideo] : TextManager.Instance.Fill(Texts.LeftToday, 0));
		var isReady = HasVideosLeft && secondsLeft <= 0;
		watchVideoButton.Interactable = isReady;
		foreach (var gray in watchVideoButton.Node.AllBelow<GrayImage>())
			gray.SetGrayEnable(!isReady);
	}

	public void WatchVideo()
	{
		AdsManager.Instance.WatchVideo(VideoPlacement.CareerEnergy, static () =>
		{
			Career.RequestRecoverEnergyByAds();
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// The energy condition covers all three message types after it, because "or" joins
		// patterns within "is". With energy still at 0, a refresh message leaves the window open,
		// but the reply to a video closes it regardless.
		if (message is PveRecoverEnergyByAdsMsg
			|| Career.energy > 0 && message is PveRefreshEnergyMsg { ErrCode: 0 } or PveGainEnergyMsg or PveResetEnergyMsg)
			WindowStartCourtine(LateCloseWindow());
	}

	/// <summary>Closes this window once the current video has ended. Closing it opens the next page, which would interrupt the video.</summary>
	IEnumerator LateCloseWindow()
	{
		yield return Wait.Until(static () => !AdsManager.Instance.IsVideoPlaying);
		// Closes the loading window that WatchVideo opened while it waited for the server.
		ViewManager.Instance.CloseCircleLoadingWindow();
		yield return null;
		CloseWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		var callback = onBack;
		onBack = null;
		callback?.Invoke();
	}
}
