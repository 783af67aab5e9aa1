using System.Numerics;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Shows messages even if no view is open, for example while the game is loading.</summary>
public static class MessageBox
{
	public const string NodeName = "AlertBox";

	const string QuitButton = "quitBtn";

	static Node? alertPanel;

	/// <summary>Asks the player whether to quit. Null if the current message doesn't offer that, or if it is this question.</summary>
	static Action? askToQuit;

	public static bool IsOpen => alertPanel.Live() is { Active: true };

	/// <summary>The button that closes the message. Null if no message is open, or if the player can't close it.</summary>
	public static Button? CloseButton => IsOpen && alertPanel!.Get<Button>("alertBtn") is { Node.Active: true } button ? button : null;

	/// <summary>Whether the current message is the question whether to quit the game.</summary>
	public static bool AsksToQuit => IsOpen && askToQuit == null && alertPanel!.Get<Button>(QuitButton) is { Node.Active: true };

	/// <summary>
	/// Closes the message when the player presses the Back key. If the message offers to quit the game, asks them first, because they may have
	/// pressed the key before the message appeared.
	/// </summary>
	public static void OnBackKey()
	{
		if (askToQuit is { } ask)
			ask();
		else
			CloseButton?.Click();
	}

	/// <param name="onCancelled">The action to run if the player doesn't quit</param>
	public static void AskToQuit(Action? onCancelled = null)
	{
		ShowAlertBox(TextManager.Instance[Texts.QuitQuestion], onFinished: onCancelled, buttonTextId: Texts.Cancel, canQuit: true);
		askToQuit = null;
	}

	/// <summary>
	/// Tells the player about a problem that may continue, such as an unreachable server. The player can try again or quit the game.
	/// </summary>
	public static void ShowProblem(string message, Action? onRetry = null) =>
		ShowAlertBox(message, onFinished: onRetry, buttonTextId: "TXT_TryAgain", canQuit: true);

	/// <summary>Shows a message to the player, and replaces the previous one.</summary>
	public static void ShowAlertBox(string message, bool showOk = true, Action? onFinished = null, string buttonTextId = Texts.Ok,
		bool canQuit = false)
	{
		if ((alertPanel = GetOrCreateBox()) is not { } box)
			return;
		box.SetText("message", message);
		box.SetShown(QuitButton, canQuit);
		box.Get<Button>(QuitButton)?.SetClick(Application.QuitGame);
		askToQuit = canQuit ? () => AskToQuit(() => ShowAlertBox(message, showOk, onFinished, buttonTextId, canQuit)) : null;
		Show(box);
		if (box.Get<Button>("alertBtn") is not { } button)
			return;
		button.Node.Active = showOk;
		button.Label!.Value = TextManager.Instance[buttonTextId];
		button.SetClick(() =>
		{
			button.RemoveAllListeners();
			askToQuit = null;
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
		if (alertPanel.Live() is { } box)
			return box;
		if (World.Find("Canvas") is not { } canvas || ResourceManager.Instance.Load<Node>("UIPrefab/GlobalWidget/" + NodeName) is not { } template)
		{
			Log.Error($"Can't show {NodeName}");
			return null;
		}
		box = template.Copy(canvas);
		box.Name = NodeName;
		box.MakeRect().Stretch();
		return box;
	}

	static void Show(Node box)
	{
		Tween.KillAll(box);
		box.LocalScale = Vector3.One;
		box.Active = true;
		box.ToFront();
		box.Get<MessageBoxAnimation>()?.Play();
	}
}
