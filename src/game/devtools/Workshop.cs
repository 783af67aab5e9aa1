using Engine;

namespace ZT4.Client;

/// <summary>The developers' tools. F1 opens the bar that leads to them and closes all of them again; only a game started for developers has this.</summary>
public sealed class Workshop : Component
{
	const string Refusal = "The workshop is only available on servers started with --debug. Forced results could affect real players.";

	/// <summary>Widgets that the bar opens.</summary>
	static readonly string[] tools = [WidgetID.GW_Workshop, WidgetID.FrameManageWiget, WidgetID.GW_ParasArea, WidgetID.GW_PveDebugMode];

	/// <summary>Game and server were both started for developers.</summary>
	public static bool IsOpenHere => GameProgram.Options is { Debug: true } && Application.TryGetConfigValue<bool>("debug", out var on) && on;

	/// <summary>Skills cost nothing, and a panel offers all of them.</summary>
	public static bool TestsSkills
	{
		get => IsOpenHere && GameConfigurations.Instance.GetMyConfig<bool>("TestSkill");
		set
		{
			GameConfigurations.Instance.SetMyGlobalConfig("TestSkill", value);
			ShowSkills();
		}
	}

	static ViewManager Views => ViewManager.Instance;

	/// <summary>A letter that counts as a key of the tools: nobody is typing.</summary>
	public static bool WasPressed(string key) => InputField.Focused == null && Keys.WasPressed(key);

	/// <summary>A press there is meant for a tool, not for the match behind it.</summary>
	public static bool IsOverTool(System.Numerics.Vector2 press)
	{
		if (GameProgram.Options is { Debug: true })
			for (var node = UIPointer.Hit(press); node != null; node = node.Parent)
				if (node.Get<ToolPanel>() != null)
					return true;
		return GW_PveDebugMode.CanDrag(press);
	}

	/// <summary>The hub leads on to the range: the tuning script wants it, or a broken link has interrupted a stay there.</summary>
	bool opensRange;

	bool started;

	/// <summary>The form opens with the first level.</summary>
	static bool opensLevelForm;

	protected override void OnUpdate()
	{
		OpenRequestedTool();
		if (TestsSkills)
			ShowSkills();
		// The same holds for the keys that close the values.
		if (IsShown(WidgetID.GW_ParasArea) && (WasPressed("Escape") || WasPressed("C")))
			Close(WidgetID.GW_ParasArea);
		// Widgets get no frames while the game pauses, so the key is read here.
		if (!Keys.WasPressed("F1") || Views.CurrentViewID.Length == 0)
			return;
		if (!IsOpenHere)
			MessageBox.ShowAlertBox(Refusal);
		else if (IsShown(WidgetID.GW_Workshop))
		{
			foreach (var tool in tools)
				Close(tool);
			Views.CloseWindow(WindowID.Win_TestObjects);
		}
		else
			Views.ShowWidget(WidgetID.GW_Workshop);
	}

	void OpenRequestedTool()
	{
		if (Constants.LocalTest && Views.CurrentViewID == ViewID.DisconnectView)
		{
			LocalShootTest.RestoreState();
			opensRange = true;
		}
		if (opensLevelForm && Game.Instance.GameType == GAME_TYPE.GAME_PVE && Views.CurrentViewID == ViewID.GameView7)
		{
			opensLevelForm = false;
			Views.ShowWidget(WidgetID.GW_PveDebugMode);
		}
		if (Views.CurrentViewID != ViewID.MainView || !IsOpenHere)
			return;
		// A match that was left has not brought its views back.
		if (!DebugViewManagaer.Instance.ShowStadium)
			GW_FrameManager.ShowViews();
		if (!started)
			opensRange = GameConfigurations.Instance.GetMyConfig<bool>("LocalTest");
		started = true;
		if (opensRange)
			LocalShootTest.Enter();
		opensRange = false;
	}

	/// <summary>Brings the panel into the match that is open, where it is wanted and not yet there.</summary>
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

	/// <summary>Leads into the range from the hub, and back to it from its dives.</summary>
	public static void OpenRange()
	{
		if (Views.CurrentViewID == ViewID.MainView)
			LocalShootTest.Enter();
		else if (Constants.LocalTest)
			Game.Instance.SwitchLocalShootView();
		else
			MessageBox.ShowAlertBox("Go back to the hub to open the practice range.");
	}

	/// <summary>The form beside a running level; from the hub the career begins first, without energy and lock.</summary>
	public static void OpenLevels()
	{
		PVEServer.Instance.localTest = true;
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			Toggle(WidgetID.GW_PveDebugMode);
		else if (Views.CurrentViewID == ViewID.MainView)
		{
			PVEManager.Instance.Play();
			opensLevelForm = true;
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

	/// <summary>Boards that open later must not cover the tools.</summary>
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
