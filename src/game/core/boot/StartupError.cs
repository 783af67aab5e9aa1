using Engine;

namespace ZT4.Client;

/// <summary>Shows an error message and a Quit button if the game can't start.</summary>
static class StartupError
{
	public const string NodeName = "Failure";

	/// <summary>
	/// Shows an error message and stops the boot process. The message isn't translated, because the translations may not have loaded.
	/// </summary>
	public static void Show(Exception fault)
	{
		if (GameProgram.Failure != null)
			return;
		GameProgram.Failure = fault.Message;
		Application.Instance.Initial = false;
		var box = World.Find("Canvas")!.Child(NodeName)!;
		box.Active = true;
		box.ToFront();
		box.Get<Text>("Reason")!.Value = fault.Message;
		box.Get<Button>("QuitButton")!.Clicked += Application.QuitGame;
	}
}
