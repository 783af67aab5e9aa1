/*
 * Connects each button to one developer tool: the robot, the account window, the message list, the
 * gesture line and the test objects. The tools act on the current view or on static state, so what
 * they create doesn't depend on this window staying open.
 */
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>A window with small test tools for developers.</summary>
public sealed class Win_TestObjects : UIWindowBase
{
	const string TestObjects = "GamePlay/TestObjects";

	/// <summary>
	/// Static, so that a window opened later can still find and remove the objects.
	/// </summary>
	static Node? testObjects;

	public override bool EnabledBlock => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("Robot", null, PlaceRobot);
		this.SetButton("Account", null, static () => ViewManager.Instance.OpenWindow(WindowID.Win_SwitchAccount));
		this.SetButton("Messages", null, WriteMessageTypes);
		this.SetButton("GestureLine", null, ToggleGestureLine);
		this.SetButton("Things", null, static () =>
		{
			if (testObjects.Live() is { } existing)
				existing.Destroy();
			else
				testObjects = Assets.Spawn(TestObjects);
		});
		this.SetButton("CloseButton", null, CloseWindow);
	}

	static void PlaceRobot()
	{
		// VC_Robot needs both players of a match, so it is only added in these two views.
		if (ViewManager.Instance.CurrentViewID is ViewID.GameView7 or ViewID.LocalLoopGameView7)
			ViewManager.Instance.AddVCInCurrentView<VC_Robot>();
		else
			MessageBox.ShowAlertBox("Open a match or the practice range first.");
	}

	static void WriteMessageTypes()
	{
		try
		{
			MessageBox.ShowAlertBox($"Written: {VC_MainMenu.GenerateMessgeMetaData()}");
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn(e.Message);
			MessageBox.ShowAlertBox(e.Message);
		}
	}

	static void ToggleGestureLine()
	{
		// Looking for the component in the current view, instead of keeping a flag, keeps the
		// toggle correct after a change of view.
		if (ViewManager.Instance.CurrentVcs.OfType<GestureRenderer>().FirstOrDefault() is { } line)
			ViewManager.Instance.DestroyViewComponet(line);
		else
			ViewManager.Instance.AddVCInCurrentView<GestureRenderer>();
	}
}
