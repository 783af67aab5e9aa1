using Base;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>A small window that explains why the game can't start, for players who don't see the log.</summary>
static class ErrorWindow
{
	const int Width = 960, Height = 540, FontSize = 20;

	/// <summary>Shows an error message until the player closes the window.</summary>
	/// <param name="text">The error message, or the id of a translated one</param>
	/// <param name="playerFolder">The folder with the player's settings, which contain the language of the game</param>
	/// <param name="folderOrServer">The save folder or the server that some error messages mention</param>
	public static void Show(string text, string playerFolder, string folderOrServer)
	{
		try
		{
			World.Clear();
			using Window window = new(Width, Height);
			var closed = false;
			if (Assets.Root != "" && Assets.Spawn("Scenes/Notice") is { } scene)
			{
				scene.Get<Text>("Reason")!.Value = Translate(text, playerFolder, folderOrServer);
				scene.Get<Button>("OKButton")!.Clicked += () => closed = true;
			}
			for (InputReader input = new();
				!closed && !input.WantsToClose && !Keys.WasPressed("Enter") && !Keys.WasPressed("Escape") && !Keys.WasPressed("Space");
				input.ForwardInput())
			{
				Thread.Sleep(10);
				input.PollInput();
				Engine.Screen.SetSize(GetScreenWidth(), GetScreenHeight());
				Pointer.BeginFrame();
				Keys.BeginFrame();
				UIPointer.Frame();
				World.Frame(1 / 60f);
				if (Canvas.Main != null)
					window.Draw();
				else
					DrawPlain(text);
			}
		}
		catch (IOException e)
		{
			// The actual error was already logged.
			Log.Note($"Can't show the error in a window: {e.Message}");
		}
	}

	// Don't change the settings here, because another instance of the game may be using them.
	static string Translate(string text, string playerFolder, string folderOrServer)
	{
		try
		{
			SavedSettings.Open(playerFolder);
		}
		catch (IOException)
		{
			// If the settings can't be read, use the language of the operating system.
		}
		TextManager.Instance.Initial();
		return text.StartsWith("TXT_", StringComparison.Ordinal) ? TextManager.Instance.Fill(text, folderOrServer) : text;
	}

	/// <summary>
	/// Draws the error message with Raylib's built-in font. This is necessary if the content folder, which contains the game's own fonts, is
	/// missing.
	/// </summary>
	static void DrawPlain(string text)
	{
		BeginDrawing();
		ClearBackground(Raylib_cs.Color.DarkBlue);
		DrawText(text, (Width - MeasureText(text, FontSize)) / 2, (Height - FontSize) / 2, FontSize, Raylib_cs.Color.White);
		EndDrawing();
	}
}
