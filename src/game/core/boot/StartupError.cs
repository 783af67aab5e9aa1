using Engine;

namespace ZT4.Client;

/// <summary>What the player sees when the game cannot start: the reason, and a key to quit.</summary>
static class StartupError
{
	/// <summary>It stands on the canvas from the start.</summary>
	public const string NodeName = "Failure";

	/// <summary>Nothing goes on after it. The table of texts may be what is broken, so the words stand in the first scene.</summary>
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
