using System.Numerics;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Shows messages even if no view is open, for example while the game is loading.</summary>
public static class MessageBox
{
	const string QuitButton = "quitBtn";

	static Node? alertPanel;

	public static bool IsOpen => alertPanel.Live() is { Active: true };

	/// <summary>The button that closes the message. Null if no message is open, or if the player can't close it.</summary>
	public static Button? CloseButton => IsOpen && alertPanel!.Get<Button>("alertBtn") is { Node.Active: true } key ? key : null;

	/// <summary>The button that the Back key clicks. It quits the game if the message offers that, and closes the message otherwise.</summary>
	public static Button? BackButton => IsOpen && alertPanel!.Get<Button>(QuitButton) is { Node.Active: true } quit ? quit : CloseButton;

	/// <summary>
	/// Tells the player about a problem that may continue, such as an unreachable server. The player can try again or quit the game.
	/// </summary>
	public static void ShowProblem(string message, Action? retry = null) => ShowAlertBox(message, onFinished: retry, keyId: "TXT_TryAgain", canQuit: true);

	/// <summary>Shows a message to the player, and replaces the previous one.</summary>
	public static void ShowAlertBox(string message, bool showOk = true, Action? onFinished = null, string keyId = Texts.Ok, bool canQuit = false)
	{
		if ((alertPanel = GetOrCreateBox()) is not { } box)
			return;
		box.SetText("message", message);
		box.SetShown(QuitButton, canQuit);
		box.Get<Button>(QuitButton)?.SetClick(Application.QuitGame);
		Show(box);
		if (box.Get<Button>("alertBtn") is not { } button)
			return;
		button.Node.Active = showOk;
		button.Label!.Value = TextManager.Instance[keyId];
		button.SetClick(() =>
		{
			button.RemoveAllListeners();
			CoordinateSysExt.ShrinkDisable(box);
			// Run the callback last, because it may show the next message.
			onFinished?.Invoke();
		});
	}

	public static void CloseAlertBox()
	{
		if (alertPanel.Live() is not { } box)
			return;
		box.Active = false;
		box.Get<Button>("alertBtn")?.RemoveAllListeners();
	}

	// Returns the message box, and creates it again if a disconnect has destroyed it.
	static Node? GetOrCreateBox()
	{
		const string Name = "AlertBox";
		if (alertPanel.Live() is { } box)
			return box;
		if (World.Find("Canvas") is not { } canvas || ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/" + Name) is not { } template)
		{
			Log.Error($"Can't show {Name}");
			return null;
		}
		box = template.Copy(canvas);
		box.Name = Name;
		box.MakeRect().Stretch();
		return box;
	}

	static void Show(Node box)
	{
		Tween.KillAll(box);
		box.LocalScale = Vector3.One;
		box.Active = true;
		box.ToFront();
		box.Get<BoxShow>()?.Play();
	}
}
