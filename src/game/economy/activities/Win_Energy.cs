/*
 * Sells the missing energy for diamonds or grants some for a video. Both ways only send a request;
 * the numbers change when a message reports new player data or an ad reward, after which
 * ShowEnergy redraws everything that depends on them. A separate timer updates the countdown every
 * second. The window closes by itself once the energy is full, unless the player has chosen a
 * video.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the player's energy and lets them get more for diamonds or by watching a video.</summary>
public sealed class Win_Energy : UIWindowBase
{
	const int PricePerTicket = 2;
	const float CloseDelay = 0.5f;

	bool hasChosenVideo;
	Action? _onBack;
	Button? refillButton, videoButton;

	/// <summary>
	/// Throws if the player's data hasn't arrived, so the window must not be opened or closed
	/// before that.
	/// </summary>
	static PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	static int MaxEnergy => DataCenter.Instance.myTotalHealthPoint;

	/// <summary>
	/// Energy can exceed the maximum, in which case nothing is missing: 30 of 25 gives 0, not -5.
	/// </summary>
	static int MissingEnergy => Math.Max(0, MaxEnergy - (int)Me.Energy);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		_onBack = paras.Get<Action>(1);
		this.SetText("Tip2Text", TextManager.Instance[Texts.EnergyComesBack]);
		this.SetText("TitleText", TextManager.Instance[Me.Energy > 0 ? Texts.Energy : Texts.OutOfEnergy]);
		this.SetText("TicketText", "+1");
		Events.VideoOffered(VideoPlacement.Energy);
		videoButton = this.SetButton("WatchVideoButton", null, WatchVideo);
		refillButton = this.SetButton("ShopButton", null, Refill);
		this.SetButton("BackButton", null, CloseWindow);
		ShowEnergy();
		ShowRemaintTime();
		RegisterTimer(1, ShowRemaintTime, isLooped: true);
	}

	void ShowEnergy()
	{
		this.SetText("RefillText", $"+{MissingEnergy}");
		this.SetText("HealthPoint", $"{Me.Energy} / {MaxEnergy}");
		// The price depends on the gap: with 18 of 25, 7 are missing and cost 14 diamonds. Refill
		// checks the same product.
		this.SetText("DiammondText", $"{MissingEnergy * PricePerTicket}");
		RewardBar.Fill(Node.FindChildRecursive("EnergyBar"), Me.Energy / (float)Math.Max(1, MaxEnergy));
		var videosLeft = AdsManager.Instance.GetAdsRemainCount(AdsManager.TicketAdsId);
		this.SetText("FilmText",
			videosLeft > 0 ? TextManager.Instance["TXT_LackAssets_WatchVideo"] : TextManager.Instance.Fill(Texts.LeftToday, videosLeft));
		refillButton?.Interactable = MissingEnergy > 0;
		videoButton?.Interactable = MissingEnergy > 0 && videosLeft > 0;
	}

	public void ShowRemaintTime()
	{
		var secondsLeft = (int)DataCenter.Instance.countdown;
		// Minutes aren't split into hours: 125 seconds give "02:05", and 3725 give "62:05".
		this.SetText("TipText", secondsLeft > 0 ? $"{secondsLeft / 60:00}:{secondsLeft % 60:00}" : "  ");
	}

	void Refill()
	{
		if (Me.Diamond < MissingEnergy * PricePerTicket)
		{
			Win_SkipShop.Open(TextManager.Instance[Texts.NotEnoughDiamonds]);
			return;
		}
		Game.Instance.SendExternalMsg(new RefillEnergy());
		// Prevents a second request while the first is pending. ShowEnergy enables the button
		// again if energy is still missing, either when new data arrives or, without an answer,
		// after the waiting time.
		if (refillButton != null)
			refillButton.Interactable = false;
		RegisterTimer(ViewManager.CIRCLE_LOADING_WAIT_TIME, ShowEnergy);
	}

	public void WatchVideo()
	{
		// Set before the video starts and not reset here, so the window stays open even if the
		// video isn't finished.
		hasChosenVideo = true;
		AdsManager.Instance.WatchVideo(VideoPlacement.Energy, () =>
		{
			AdsManager.Instance.RequestAdsReward(AdsManager.TicketAdsId, true);
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is AdsReward { AdsId: AdsManager.TicketAdsId })
			ViewManager.Instance.CloseCircleLoadingWindow();
		// Any ad reward or reset can change the number of videos left, not just the reward for
		// energy.
		if (message is AdsReward or AdsResetTime)
			ShowEnergy();
		if (message is not ClientInnerMsg { Opcode: OPCODE_GAME.MsgMyPlayerDateChanged } changed
			|| changed.Get<List<PLAYER_DATA>>("propties")?.Contains(PLAYER_DATA.PpEnergy) != true)
			return;
		ShowEnergy();
		// Close the window when the player's energy is full. If they have watched a video, they have to close the window themselves.
		if (!hasChosenVideo && MissingEnergy == 0)
			RegisterTimer(CloseDelay, CloseWindow);
	}

	public override void OnClose()
	{
		base.OnClose();
		// The player leaves without energy, so the stadium view has to show its warning.
		if (Me.Energy == 0)
			VC_StadiumView.SetEnergyWarningShown(true);
		_onBack?.Invoke();
		// Cleared so that the callback runs only once for each opening.
		_onBack = null;
	}
}
