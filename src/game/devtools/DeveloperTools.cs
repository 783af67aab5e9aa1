using Engine;

namespace ZT4.Client;

/// <summary>
/// Manages the developer tools, which require a client and a server in developer mode. F1 opens the toolbar or closes all tools.
/// </summary>
public sealed class DeveloperTools : Component
{
	const string UnavailableMessage =
		"The developer tools are only available on servers started with --debug. Forced results could affect real players.";

	/// <summary>The widgets of the developer tools, including the toolbar.</summary>
	static readonly string[] tools = [WidgetID.GW_DeveloperTools, WidgetID.FrameManageWiget, WidgetID.GW_ParasArea, WidgetID.GW_PveDebugMode];

	/// <summary>Whether the developer tools can be used. Both the client and the server must run in developer mode.</summary>
	public static bool IsAvailable => GameProgram.Options is { Debug: true } && Application.TryGetConfigValue<bool>("debug", out var on) && on;

	/// <summary>Whether developers can use all skills for free.</summary>
	public static bool TestsSkills
	{
		get => IsAvailable && GameConfigurations.Instance.GetMyConfig<bool>("TestSkill");
		set
		{
			GameConfigurations.Instance.SetMyGlobalConfig("TestSkill", value);
			ShowSkills();
		}
	}

	static ViewManager Views => ViewManager.Instance;

	/// <summary>Returns whether a key was pressed as a shortcut. Ignores keys that the developer types into a text field.</summary>
	public static bool WasPressed(string key) => InputField.Focused == null && Keys.WasPressed(key);

	/// <summary>Returns whether a click hits a developer tool, or an object that can be dragged in the level editor.</summary>
	public static bool IsOverTool(System.Numerics.Vector2 position)
	{
		if (GameProgram.Options is { Debug: true })
			for (var node = UIPointer.Hit(position); node != null; node = node.Parent)
				if (node.Get<ToolPanel>() != null)
					return true;
		return GW_PveDebugMode.CanDrag(position);
	}

	/// <summary>Whether to open the practice range as soon as the hub is visible.</summary>
	bool shouldOpenRange;

	bool hasReadStartOption;

	/// <summary>Whether to open the level editor when the next career level starts.</summary>
	static bool shouldOpenLevelEditor;

	protected override void OnUpdate()
	{
		OpenRequestedTool();
		if (TestsSkills)
			ShowSkills();
		// The editor for tuning values pauses the game and isn't updated during a pause, so handle its keyboard shortcuts here.
		if (IsShown(WidgetID.GW_ParasArea) && (WasPressed("Escape") || WasPressed("C")))
			Close(WidgetID.GW_ParasArea);
		if (!Keys.WasPressed("F1") || Views.CurrentViewID.Length == 0)
			return;
		if (!IsAvailable)
			MessageBox.ShowAlertBox(UnavailableMessage);
		else if (IsShown(WidgetID.GW_DeveloperTools))
		{
			foreach (var tool in tools)
				Close(tool);
			Views.CloseWindow(WindowID.Win_TestObjects);
		}
		else
			Views.ShowWidget(WidgetID.GW_DeveloperTools);
	}

	void OpenRequestedTool()
	{
		if (Constants.LocalTest && Views.CurrentViewID == ViewID.DisconnectView)
		{
			LocalShootTest.ResetMatchState();
			shouldOpenRange = true;
		}
		if (shouldOpenLevelEditor && Game.Instance.GameType == GAME_TYPE.GAME_PVE && Views.CurrentViewID == ViewID.GameView7)
		{
			shouldOpenLevelEditor = false;
			Views.ShowWidget(WidgetID.GW_PveDebugMode);
		}
		if (Views.CurrentViewID != ViewID.MainView || !IsAvailable)
			return;
		// If a developer has hidden the stadium during a match, the game has also hidden all buttons and texts. Show them again in the hub.
		if (!DebugViewManagaer.Instance.ShowStadium)
			GW_FrameManager.ShowViews();
		if (!hasReadStartOption)
			shouldOpenRange = GameConfigurations.Instance.GetMyConfig<bool>("LocalTest");
		hasReadStartOption = true;
		if (shouldOpenRange)
			LocalShootTest.Enter();
		shouldOpenRange = false;
	}

	/// <summary>Shows or hides the developers' panel with all skills during a match.</summary>
	static void ShowSkills()
	{
		if (Views.CurrentViewID is not (ViewID.GameView7 or ViewID.LocalLoopGameView7))
			return;
		var panel = Views.CurrentVcs.OfType<VC_LocalTestSKill>().FirstOrDefault();
		if (panel == null && TestsSkills)
			Views.AddVCInCurrentView<VC_LocalTestSKill>();
		else if (panel != null && panel.Actived != TestsSkills)
			panel.Actived = TestsSkills;
	}

	/// <summary>
	/// Opens the practice range from the hub. If the developer is already there but only testing dives, shows the whole practice range again.
	/// </summary>
	public static void OpenRange()
	{
		if (Views.CurrentViewID == ViewID.MainView)
			LocalShootTest.Enter();
		else if (Constants.LocalTest)
			Game.Instance.SwitchLocalShootView();
		else
			MessageBox.ShowAlertBox("Go back to the hub to open the practice range.");
	}

	/// <summary>Opens or closes the editor for career levels. If the developer is in the hub, the career starts first.</summary>
	public static void OpenLevels()
	{
		PVEServer.Instance.localTest = true;
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			Toggle(WidgetID.GW_PveDebugMode);
		else if (Views.CurrentViewID == ViewID.MainView)
		{
			PVEManager.Instance.Play();
			shouldOpenLevelEditor = true;
		}
		else
			MessageBox.ShowAlertBox("Go back to the hub to open the career.");
	}

	public static void ToggleObjects()
	{
		if (Views.IsWindowOpen(WindowID.Win_TestObjects))
			Views.CloseWindow(WindowID.Win_TestObjects);
		else
			Views.OpenWindow(WindowID.Win_TestObjects);
	}

	public static void OpenHub()
	{
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
		{
			Close(WidgetID.GW_PveDebugMode);
			PVEServer.Instance.ForceFinishLevel();
			VC_PveBack.Open();
			return;
		}
		if (Constants.LocalTest)
			LocalShootTest.Leave();
		else if (Views.CurrentViewID != ViewID.MainView)
			MessageBox.ShowAlertBox("Use the match menu to leave the match.");
	}

	/// <summary>Draws the developer tools in front of all views and windows.</summary>
	public static void KeepOnTop()
	{
		if (ViewComponetBase.globalWidgetRoot?.Children is not [.., var last] || last.GetBelow<ToolPanel>() != null)
			return;
		foreach (var tool in tools)
			if (IsShown(tool))
				Views.GetWidget(tool)!.ToFront();
	}

	public static bool IsShown(string widget) => Views.GetWidget(widget) is { Active: true };

	public static void Close(string widget)
	{
		if (IsShown(widget))
			Views.CloseWidget(widget);
	}

	public static void Toggle(string widget)
	{
		if (IsShown(widget))
			Close(widget);
		else
			Views.ShowWidget(widget);
	}
}
