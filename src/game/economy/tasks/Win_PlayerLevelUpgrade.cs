/*
 * Shows the player's new level with its chest, and requests the chest's contents from the server.
 * OnOpen chooses between Guide, where the chest is opened without a video, and OfferTickets, where
 * a video or a ticket pays for it. Both ways end in OpenChest, and ReciveMessage passes the answer
 * on to the chest display with CloseWindow as its callback. OnClose then restores the opponent and
 * runs the caller's action.
 */
using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Congratulates the player on a new level and lets them open the chest they get for it.</summary>
public sealed class Win_PlayerLevelUpgrade : UIWindowBase
{
	/// <summary>
	/// Guards both the Back key and the close button's handler. It's false during the guide's first
	/// step and while a video plays, and true again after a failure, a sent request or an answer.
	/// </summary>
	bool _canBack = true;
	Action? _closeAction;
	Button? openButton, closeButton;

	static PlayerLevelManager Levels => PlayerLevelManager.Instance;

	public override bool EscKeyBack => _canBack;

	/// <summary>The window's template blocks clicks itself, because the default background would darken the player's character.</summary>
	public override bool EnabledBlock => false;

	public static void Open(Action onClosed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_PlayerLevelUpgrade, [onClosed], closeOther: true);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		EventLog.LogEvent("PVP_levelup");
		SoundsManger.Instance.Play(SoundID.Level_Up);
		DataCenter.Instance.MarkInterrupted();
		_closeAction = paras.Length == 1 ? paras.Get<Action>(0) : null;
		this.SetText("TitleText", TextManager.Instance[Texts.LevelUp]);
		this.SetText("LevelText", Levels.Level.ToString(CultureInfo.InvariantCulture));
		// Set this button up before Guide or OfferTickets runs, because both of them change what
		// it does or shows.
		openButton = this.SetButton("OpenButton", null, WatchVideo);
		this.SetText("OpenText", TextManager.Instance[Texts.Open]);
		closeButton = this.SetButton("CloseButton", null, () =>
		{
			if (_canBack)
				CloseWindow();
		});
		Events.VideoOffered(VideoPlacement.PlayerLevel);
		ShowChest(Levels.GetRewardId());
		ShowOpponent(false);
		ViewManager.Instance.CurrentVcs.OfType<VC_Result>().FirstOrDefault()?.StandUp();
		if (Levels.EnableGuide)
			Guide();
		else
			OfferTickets();
	}

	void ShowChest(uint id)
	{
		// An id of 0 means that there's no chest, which leaves the image path null and the name
		// empty.
		var look = id == 0 ? null : GiftLook.Of(id, 1);
		GiftHelper.Show(Node, "ChestImage", look?.LargeImagePath);
		this.SetText("ChestName", look?.Name ?? "");
	}

	static void ShowOpponent(bool shown)
	{
		if (Player.GetOppPlayer() is { } opponent)
			opponent.Node.Active = shown;
	}

	void SetWaiting(bool waiting, bool canBack)
	{
		// Set the flag before the null check, so that the Back key obeys it even if the window has
		// no close button.
		_canBack = canBack;
		if (closeButton == null)
			return;
		closeButton.Interactable = !waiting;
		// Hide the close button for the player's first chest, because they must open it.
		closeButton.Node.Active = canBack;
	}

	// First level

	void Guide()
	{
		SetWaiting(true, canBack: false);
		this.SetShown("AdImage", false);
		this.SetShown("FilmText", false);
		openButton?.Node.FindChildRecursive("OpenText")?.Rect?.Stretch();
		openButton?.SetClick(OpenChest);
	}

	// Later levels

	void OfferTickets()
	{
		// A ticket of this special type replaces the video, so neither the video text nor the
		// ordinary ticket is offered with it.
		this.SetShown("FilmText", !RemoveAdsBox.HasTicket(SpecialAdTicketType.UpgradeReward));
		if (!RemoveAdsBox.HasTicket(SpecialAdTicketType.UpgradeReward) && Node.FindChildRecursive("AdTicketRoot") is { } ticketRoot)
			AdTicketBox.Init(ticketRoot, OpenPaidChest);
		if (openButton != null)
			RemoveAdsBox.Init(openButton.Node, OpenPaidChest, SpecialAdTicketType.UpgradeReward);
	}

	void WatchVideo()
	{
		// The close button stays visible here, but its handler does nothing while the flag is
		// false.
		_canBack = false;
		AdsManager.Instance.WatchVideo(VideoPlacement.PlayerLevel, OpenPaidChest, Failed);

		void Failed()
		{
			SetWaiting(false, canBack: true);
			Log.Error("[Player Level] watch video fail ");
		}
	}

	void OpenPaidChest()
	{
		// Payment by video or ticket passes through here. The guide calls OpenChest directly, so
		// its chest isn't counted as a watched video.
		AdsManager.Instance.OnVideoWatchedAfterMatch();
		OpenChest();
	}

	void OpenChest()
	{
		SetWaiting(true, canBack: true);
		Levels.RequestLvUpReward();
		ViewManager.Instance.OpenCircleLoadingWindow();
		// If the server doesn't respond, let the player close the window without opening the chest.
		RegisterTimer(ViewManager.CIRCLE_LOADING_WAIT_TIME, () => SetWaiting(false, canBack: true));
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not RequestPlayerLvUpReward answer)
			return;
		_canBack = true;
		ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
		ViewManager.Instance.CloseCircleLoadingWindow();
		// An answer without content gives an empty list instead of a null entry.
		ReceiveRewardHandler.OpenChests(
			answer.Content is { } chest ? [ECSIndexHelper.Instance.WithLevelId(chest)] : [], CloseWindow, opened: true);
	}

	public override void OnClose()
	{
		base.OnClose();
		ShowOpponent(true);
		Levels.Upgrade = false;
		AdTicketBox.Release();
		RemoveAdsBox.Release();
		// Run the caller's action last, so that it finds the upgrade flag cleared and the ticket
		// boxes released.
		_closeAction?.Invoke();
	}
}
