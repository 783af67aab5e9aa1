/*
 * Fills the top bar when the hub opens and then redraws single values as messages arrive. Coins
 * and diamonds also depend on MainView, which calls ShowMoney while rewards fly to their counters.
 * A tap on the portrait starts a round trip: it sets a flag, sends the request and opens the
 * loading window, and the reply opens the profile if IsWaitingForProfile still holds.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The top bar of the hub, which shows the player's name, level, fans, coins and diamonds.</summary>
public sealed class HubTopBar : HubPart
{
	/// <summary>
	/// The width of a full experience bar. ShowPlayerLevel overwrites the width of the image, so
	/// OnOpen has to measure it before that call.
	/// </summary>
	float expImageLength;
	Button? headImageButton;

	/// <summary>
	/// Set by a tap on the portrait and cleared when the profile is shown. If the loading window
	/// closes earlier, the flag stays set, but IsWaitingForProfile also checks the window.
	/// </summary>
	bool isProfileRequested;

	/// <summary>
	/// Whether to open the player's profile when the server sends it. The rankings also request this profile, but don't open it.
	/// </summary>
	bool IsWaitingForProfile => IsCurrent && isProfileRequested && ViewManager.Instance.IsWindowOpen(WindowID.Win_CircleLoading);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		OnClick("SettingsButton", () => ViewManager.Instance.OpenWindow(WindowID.Win_Settings));
		expImageLength = Node.FindChildRecursive("PlayerLevel")?.FindChildRecursive("ExpImage")?.Rect?.Width ?? 0;
		headImageButton = Node.Get<Button>("HeadImage");
		headImageButton?.SetClick(HeadImageButton);
		if (headImageButton?.Node.GetBelow<RawImage>() is { } face)
			face.Texture = HeadSculpture.Instance?.myHeadRt;
		OnClick("PlusCoin", () => Win_LackAssets.Open(TextManager.Instance["TXT_MoreCoins"], GetAssetsType.Coin));
		OnClick("PlusDiamond", () => Win_LackAssets.Open(TextManager.Instance["TXT_MoreDiamonds"], GetAssetsType.Gem));
		OnClick("Email", () => ViewManager.Instance.OpenWindow(WindowID.Win_Email));
		this.SetShown("PlusCoin", IsCurrent);
		this.SetShown("PlusDiamond", IsCurrent);
		OnStateChanged();
		ShowName();
		ShowPlayerLevel(PlayerLevelManager.Instance.Level, PlayerLevelManager.Instance.Exp);
		ShowFans();
		ShowMoney();
		ShowMails();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgMyPlayerDateChanged: ShowChanges(ChangedFields(message)); break;
			case OPCODE_GAME.MsgNewEmail or OPCODE_GAME.OpAllEmailData: ShowMails(); break;
			case OPCODE_GAME.MsgReturnMain:
				ShowName();
				ShowMails();
				break;
			// Show the player's stored name again, because the server may have rejected the new one.
			case OPCODE_GAME.OpChangePlayerData: ShowName(); break;
			// A reply that fails the condition is ignored here, for example one that the rankings
			// asked for.
			case OPCODE_GAME.OpMyDetailedData when IsWaitingForProfile: ShowProfile((MyDetailedInfo)message); break;
		}
	}

	/// <summary>Shows the medal for a winning streak until the medal expires.</summary>
	public override void OnStateChanged() =>
		this.SetShown("StreakModal", ActivityManager.Instance.enableWinningStreak
			&& (ulong)TimeHelper.utcNow < (ActivityManager.Instance.winningStreakRecordMsg?.MedalEndTime ?? 0));

	void ShowChanges(IReadOnlyList<PLAYER_DATA> fields)
	{
		// One message can report several fields. Fields without a case have no display in this bar
		// and are skipped.
		foreach (var field in fields)
			switch (field)
			{
				case PLAYER_DATA.PpFans: ShowFans(); break;
				case PLAYER_DATA.PpCoin or PLAYER_DATA.PpDiamond: ShowMoney(); break;
				case PLAYER_DATA.PpNickname: ShowName(); break;
			}
	}

	void ShowName() => this.ReplaceText("PlayerNameText", Me.Nickname);

	void ShowFans() => this.ReplaceText("FansCount", Format(Me.Fans));

	void ShowMails()
	{
		var pendingMails = EmailManager.Instance.PendingCount;
		this.SetShown("EmailTip", pendingMails > 0);
		this.ReplaceText("EmailCountText", pendingMails.ToString(CultureInfo.InvariantCulture));
	}

	/// <summary>Updates the coin and diamond counters. Rewards that are still flying towards a counter aren't included yet.</summary>
	public void ShowMoney()
	{
		// With 120 coins and 30 still in flight, the counter shows 90. Without a MainView nothing
		// is pending and the full amount appears.
		var (coins, diamonds) = MainView.Instance?.PendingWinnings ?? default;
		// The difference is kept at 0 or above, because the cast would turn a negative number into
		// a huge one.
		this.ReplaceText("CoinCount", Format((uint)Math.Max(0, Me.CoinCount - coins)));
		this.ReplaceText("DiamondCount", Format((uint)Math.Max(0, Me.Diamond - diamonds)));
	}

	void ShowPlayerLevel(int level, int exp)
	{
		if (Node.FindChildRecursive("PlayerLevel") is not { } levelArea
			|| levelArea.FindChildRecursive("ExpImage") is not { Rect: { } bar } image)
			return;
		this.ReplaceText("LvText", level.ToString(CultureInfo.InvariantCulture));
		var needed = PlayerLevelManager.Instance.GetUpgradeExp(level);
		// For a full width of 200, 30 experience points out of 120 give 50. The multiplication
		// comes first and in floating point, so no integer division cuts the fraction down to 0.
		bar.Width = expImageLength * exp / needed;
		if (image.FindChildRecursive("FadeImage") is { } fade)
			fade.Active = exp != 0;
		// The divisions cover the full width, not the filled part, so they don't move as the
		// player gains experience.
		LevelBar.Divide(image, expImageLength, needed, levelArea.Rect!.Height * 0.72f);
	}

	void HeadImageButton()
	{
		EventLog.LogEvent("profile_click");
		// Set before the request goes out, so that the reply finds it. The portrait then stays off
		// for a second, which holds back repeated requests from quick taps.
		isProfileRequested = true;
		Game.Instance.SendExternalMsg(new MyDetailedInfo { UserId = Me.Id });
		ViewManager.Instance.OpenCircleLoadingWindow();
		SetPortraitEnabled(false);
		RegisterTimer(1, () => SetPortraitEnabled(true));
	}

	void SetPortraitEnabled(bool enabled)
	{
		if (headImageButton != null)
			headImageButton.Interactable = enabled;
	}

	/// <summary>
	/// The portrait becomes clickable two seconds after the bar is enabled, not at once.
	/// </summary>
	protected override void OnEnabled() => RegisterTimer(2, () => SetPortraitEnabled(true));

	protected override void OnDisabled() => SetPortraitEnabled(false);

	void ShowProfile(MyDetailedInfo info)
	{
		// Cleared first, so that a later reply meant for another screen doesn't open the profile
		// again.
		isProfileRequested = false;
		ViewManager.Instance.CloseCircleLoadingWindow();
		HubPlayer.PlayCamera("Cam_Profile");
		if (MainView.Instance is { } mainView)
			mainView.Node.Active = false;
		Win_PlayerInfoView.Open(info);
	}
}
