using Engine;

namespace ZT4.Client;

/// <summary>Shows an error message and a Quit button if the game can't start.</summary>
static class StartupError
{
	public const string NodeName = "Failure";

	/// <summary>
	/// Shows an error message and stops the boot process. The message isn't translated, because the translations may not have loaded.
	/// </summary>
	public static void Show(Exception exception)
	{
		if (GameProgram.Failure != null)
			return;
		GameProgram.Failure = exception.Message;
		Application.Instance.Initial = false;
		var panel = World.Find("Canvas")!.Child(NodeName)!;
		panel.Active = true;
		panel.ToFront();
		panel.Get<Text>("Reason")!.Value = exception.Message;
		panel.Get<Button>("QuitButton")!.Clicked += Application.QuitGame;
	}
}
