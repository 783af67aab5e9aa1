using Engine;

namespace ZT4.Client;

/// <summary>The developers' tools. F1 opens the bar that leads to them and closes all of them again; only a game started for developers has this.</summary>
public sealed class Workshop : Component
{
	const string Refusal = "This server was not started with --debug. The workshop stays closed: forced results would reach real players.";

	/// <summary>Widgets that the bar opens.</summary>
	static readonly string[] tools = [WidgetID.GW_Workshop, WidgetID.FrameManageWiget];

	/// <summary>Game and server were both started for developers.</summary>
	public static bool IsOpenHere => GameProgram.Options.Debug && Application.TryGetConfigValue<bool>("debug", out var on) && on;

	static ViewManager Views => ViewManager.Instance;

	/// <summary>A letter that counts as a key of the tools: nobody is typing.</summary>
	public static bool Went(string key) => InputField.Focused == null && Keys.Went(key);

	/// <summary>A press there is meant for a tool, not for the match behind it.</summary>
	public static bool Takes(System.Numerics.Vector2 press)
	{
		if (GameProgram.Options.Debug)
			for (var node = UIPointer.Hit(press); node != null; node = node.Parent)
				if (node.Get<ToolPanel>() != null)
					return true;
		return false;
	}

	/// <summary>The hub leads on to the range: the tuning script wants it, or a broken link has interrupted a stay there.</summary>
	bool toRange;

	bool started;

	protected override void OnUpdate()
	{
		FindWay();
		// Widgets get no frames while the game pauses, so the key is read here.
		if (!Keys.Went("F1") || Views.CurrentViewID.Length == 0)
			return;
		if (!IsOpenHere)
			MessageBox.ShowAlertBox(Refusal);
		else if (IsShown(WidgetID.GW_Workshop))
			foreach (var tool in tools)
				Close(tool);
		else
			Views.ShowWidget(WidgetID.GW_Workshop);
	}

	void FindWay()
	{
		if (Constants.LocalTest && Views.CurrentViewID == ViewID.DisconnectView)
		{
			LocalShootTest.Forget();
			toRange = true;
		}
		if (Views.CurrentViewID != ViewID.MainView || !IsOpenHere)
			return;
		if (!started)
			toRange = GameConfigurations.Instance.GetMyConfig<bool>("LocalTest");
		started = true;
		if (toRange)
			LocalShootTest.Enter();
		toRange = false;
	}

	/// <summary>Leads into the range from the hub, and back to it from its dives.</summary>
	public static void OpenRange()
	{
		if (Views.CurrentViewID == ViewID.MainView)
			LocalShootTest.Enter();
		else if (Constants.LocalTest)
			Game.Instance.SwitchLocalShootView();
		else
			MessageBox.ShowAlertBox("The range opens from the hub.");
	}

	public static void OpenHub()
	{
		if (Constants.LocalTest)
			LocalShootTest.Leave();
		else if (Views.CurrentViewID != ViewID.MainView)
			MessageBox.ShowAlertBox("Leave the match by its own menu.");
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
