using Base;
using Engine;
using ZT4.Client;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>A small window that says why no game could begin; who clicked an icon sees no log.</summary>
static class ErrorWindow
{
	const int Width = 960, Height = 540, FontSize = 20;

	/// <summary>Shows the text until its button, a key or the window's cross closes it. Without a screen only the log has it.</summary>
	/// <param name="text">words, or the id of a text</param>
	/// <param name="player">the folder that knows the player's language</param>
	/// <param name="place">what a text may name</param>
	public static void Show(string text, string player, string place)
	{
		try
		{
			World.Clear();
			using Window window = new(Width, Height);
			var closed = false;
			if (Assets.Root != "" && Assets.Spawn("Scenes/Notice") is { } scene)
			{
				scene.Get<Text>("Reason")!.Value = Translate(text, player, place);
				scene.Get<Button>("OKButton")!.Clicked += () => closed = true;
			}
			for (InputReader hand = new(); !closed && !hand.WantsToClose && !Keys.WasPressed("Enter") && !Keys.WasPressed("Escape") && !Keys.WasPressed("Space"); hand.ForwardInput())
			{
				Thread.Sleep(10);
				hand.Read();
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
			// The reason that it was to show is in the log already.
			Log.Note($"No window can tell the player: {e.Message}");
		}
	}

	// The settings are only read here: they may be those of a game that runs.
	static string Translate(string text, string player, string place)
	{
		try
		{
			Stored.Open(player);
		}
		catch (IOException)
		{
			// Then it speaks the machine's language.
		}
		TextManager.Instance.Initial();
		return text.StartsWith("TXT_", StringComparison.Ordinal) ? TextManager.Instance.Fill(text, place) : text;
	}

	/// <summary>Where the folder with all fonts and pictures is missing.</summary>
	static void DrawPlain(string text)
	{
		BeginDrawing();
		ClearBackground(Raylib_cs.Color.DarkBlue);
		DrawText(text, (Width - MeasureText(text, FontSize)) / 2, (Height - FontSize) / 2, FontSize, Raylib_cs.Color.White);
		EndDrawing();
	}
}
