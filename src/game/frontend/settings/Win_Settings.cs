/*
 * Shows the stored settings when the window opens and applies each change immediately, so there is
 * no save step. OnOpen connects the sliders, switches, quality buttons and links. The language and
 * flag windows open on top and update this window through two static references, which are valid
 * only between OnOpen and OnClose. OnRenderUpdate also watches for a hidden gesture that replaces
 * the content with technical details.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The settings for sound, language, flag and graphics quality.</summary>
public sealed class Win_Settings : UIWindowBase
{
	/// <summary>
	/// Ordered from low to high. Quality levels count from 1, so level 2 belongs to the entry at
	/// index 1, MiddleButton.
	/// </summary>
	static readonly string[] qualities = ["LowButton", "MiddleButton", "HighButton"];

	readonly TouchZone touchZone = new();

	/// <summary>The label that shows the selected language.</summary>
	public static Text? lanuageSelectText { get; private set; }
	/// <summary>
	/// The flag that Win_Nation replaces as soon as the player clicks another one. It is null while
	/// the settings are closed.
	/// </summary>
	public static Image? nationImage { get; private set; }

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		BindVolumes(Node);
		BindSwitch("NotificationButton", Archive.GetSendNotification, Archive.SetSendNotification);
		BindSwitch("FullScreenSwitch", static () => Device.Shell.FullScreen, static on => Device.Shell.FullScreen = on);

		lanuageSelectText = Node.FindChildRecursive("LanuageButton")?.Parent?.Get<Text>("SelectText");
		nationImage = Node.FindChildRecursive("NationButton")?.Get<Image>("Flag");
		if (lanuageSelectText != null)
			lanuageSelectText.Value = TextManager.Instance.GetLangName(TextManager.Instance.GetCurrLangType());
		if (nationImage != null)
			CountryInfo.SetNationImage(nationImage, DataCenter.Instance.MyPlayerMsg?.BasicData?.Nation);
		OpenOnClick("LanuageButton", WindowID.Win_Lanuage);
		OpenOnClick("NationButton", WindowID.Win_Nation);
		OpenOnClick("AccountManagerButton", WindowID.Win_AccManager);
		OpenOnClick("HelpButton", Win_FAQ.Id);

		for (var quality = 1; quality <= qualities.Length; quality++)
		{
			// Each click handler needs its own copy, because all of them would share the loop
			// variable, which is 4 after the loop.
			var chosen = quality;
			this.SetButton(qualities[quality - 1], null, () => ChooseQuality(chosen));
		}
		ShowQuality(ZT4.Application.GetGraphicsQuality());

		SetUpLink("ConnectUsButton", "letter", OpenFeedback);
		SetUpLink("PrivacyPolicy", "privacy", Device.OpenUrl);
		// The configured address only decides whether this button is visible. The sharing window
		// doesn't receive it.
		SetUpLink("ShareButton", "share", static _ => ViewManager.Instance.OpenWindow(WindowID.Win_Sharing));
		// Has to follow the link setup, which hides buttons without an address. Hidden buttons get
		// no share of the width.
		ResizeButtons(Node.FindChildRecursive("Ways")!);
		if (Node.FindChildRecursive("About") is { } about)
			about.Active = false;
	}

	/// <summary>Gives all visible buttons of a row the same width.</summary>
	static void ResizeButtons(Node row)
	{
		var buttons = row.Children.Where(static button => button.Active).ToArray();
		var gap = row.Get<LinearLayout>()!.Spacing;
		// For example, three buttons in a row of 620 with a gap of 10 are (620 - 20) / 3 = 200
		// wide. If no button is visible, the loop doesn't run and nothing is divided by zero.
		foreach (var button in buttons)
			button.Rect!.Width = (row.Rect!.Width - gap * (buttons.Length - 1)) / buttons.Length;
	}

	/// <summary>Sets up a button that opens a web page, or hides the button if the configuration has no address for the page.</summary>
	void SetUpLink(string buttonName, string pageName, Action<string> openAddress)
	{
		var address = Partners.Instance.Url(pageName);
		this.SetButton(buttonName, null, () => openAddress(address!))?.Node.Active = address != null;
	}

	void OpenOnClick(string buttonName, string windowId) =>
		this.SetButton(buttonName, null, () => ViewManager.Instance.OpenWindow(windowId));

	/// <summary>Connects the volume sliders to the music, the crowd and the sound effects.</summary>
	internal static void BindVolumes(Node window)
	{
		// Finds each slider by the name of its bus followed by "Slider". A window may leave out
		// sliders, which are then skipped.
		foreach (var bus in Enum.GetValues<SoundBus>())
			if (window.Get<Slider>($"{bus}Slider") is { } slider)
			{
				// The order matters: old listeners go first and the new one comes after the stored
				// value is set, so showing that value can't play a sample or save a volume.
				slider.RemoveAllListeners();
				slider.Value = Archive.GetVolume(bus);
				slider.Changed += volume =>
				{
					// Sets the volume before playing the sample, so that the player hears the new
					// level.
					SoundsManger.Instance.SetVolume(bus, volume);
					SoundsManger.Instance.PlaySample(bus);
				};
			}
	}

	/// <summary>Turns a button into an on/off switch.</summary>
	void BindSwitch(string name, Func<bool> getValue, Action<bool> setValue)
	{
		if (Node.Get<Button>(name) is not { } button)
			return;
		Show();
		// Update the full-screen switch regularly, because the player can also turn full screen on or off with the keyboard.
		RegisterTimer(0.25f, Show, isLooped: true);
		button.SetClick(() =>
		{
			// Show reads the value again instead of assuming the new one, so the picture is right
			// even if the setting didn't change.
			setValue(!getValue());
			Show();
		});

		void Show() =>
			button.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(getValue() ? "UI/kit/toggle-on" : "UI/kit/toggle-off");
	}

	void ChooseQuality(int quality)
	{
		ShowQuality(quality);
		ZT4.Application.SetGraphicsQuality(quality);
	}

	/// <summary>
	/// Highlights the button of the given level and resets the others. It only changes their look;
	/// ChooseQuality also applies the level.
	/// </summary>
	void ShowQuality(int quality)
	{
		for (var i = 0; i < qualities.Length; i++)
			if (Node.FindChildRecursive(qualities[i]) is { } button)
			{
				var chosen = i + 1 == quality;
				button.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(chosen ? "UI/kit/tile-on" : "UI/kit/tile");
				button.GetBelow<Text>()!.Colour = chosen ? Styles.Colour("night") : Styles.Colour("white");
			}
	}

	/// <summary>Opens the feedback page in the browser, or starts an email if the address is an email address.</summary>
	internal static void OpenFeedback(string address)
	{
		if (!address.Contains('@'))
		{
			Device.OpenUrl(address);
			return;
		}
		var me = DataCenter.Instance.MyPlayerMsg?.BasicData;
		var subject = $"Feedback from {me?.Nickname}({DataCenter.Instance.MyId}) for {Util.GetRuntimePlatform()} version {Device.Version}";
		var body = $"\n\n\n\n\nDevice:{Environment.OSVersion}\nBuild: {Util.GetVersionCode()}";
		// Subject and body must be escaped, because spaces, line breaks or an ampersand in a
		// nickname would otherwise break the mailto address.
		Device.OpenUrl($"mailto:{address}?subject={NativeUtils.EscapeUrl(subject)}&body={NativeUtils.EscapeUrl(body)}");
	}

	public override void OnRenderUpdate()
	{
		// Checks the gesture in every frame, because TouchZone measures how long the press lasts.
		// The window's corner is converted to screen pixels each time, so the touch area follows
		// the window if it moves or is resized.
		if (Node.FindChildRecursive("Window")?.Rect?.WorldCorners() is [var windowCorner, ..] && canvas != null
			&& touchZone.Update(canvas.WorldToScreen(windowCorner)))
			FillAbout();
	}

	void FillAbout()
	{
		if (Node.FindChildRecursive("About") is not { } about)
			return;
		Node.FindChildRecursive("Content")!.Active = false;
		about.Active = true;
		// Shows the server's address only up to its first dot, so "a.b.c" appears as "a".
		about.Get<Text>("Text")!.Value = $"Bundle ID: {NativeUtils.GetBundleId()}\nVersion: {Device.Version}\nBuild: {Util.GetVersionCode()}\n"
			+ $"Server: {Connection.Instance.LoginServerUrl.Split('.')[0]}:{Connection.Instance.LoginServerPort}\n"
			+ $"OS Name: {Environment.OSVersion}\nDevice Model: {Util.GetRuntimePlatform()}";
	}

	/// <summary>
	/// Drops the static references, so that the language and flag windows can't change controls of
	/// a closed window, and then tells the rest of the game that the settings are closed.
	/// </summary>
	public override void OnClose()
	{
		base.OnClose();
		(lanuageSelectText, nationImage) = (null, null);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgSettingWindowClosed));
		AdsManager.Instance.CheckShowInterstitialAdsInView("close_settings", InterstitialAdsViewType.Setting);
	}
}
