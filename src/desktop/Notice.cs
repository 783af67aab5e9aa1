using System.Numerics;
using System.Text;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>A small window that says why no game could begin; who clicked an icon sees no log.</summary>
static class Notice
{
	const int Width = 720, Height = 300, Margin = 48, FontSize = 28;

	/// <summary>Shows the text until a key, a click or the window's cross closes it. Without a screen it does nothing.</summary>
	public static void Show(string text)
	{
		if (!Window.HasScreen)
			return;
		SetTraceLogLevel(TraceLogLevel.Error);
		InitWindow(Width, Height, Device.ProductName);
		if (!IsWindowReady())
			return;
		var signs = text.EnumerateRunes().Select(r => r.Value).Distinct().ToArray();
		var file = Path.Combine(Assets.Root, "Font", "Lato-Bold.ttf");
		var font = File.Exists(file) ? LoadFontEx(file, FontSize, signs, signs.Length) : GetFontDefault();
		var lines = Break(text, line => MeasureTextEx(font, line, FontSize, 0).X <= Width - 2 * Margin);
		SetTargetFPS(30);
		while (!WindowShouldClose() && GetKeyPressed() == 0 && !IsMouseButtonReleased(MouseButton.Left))
		{
			BeginDrawing();
			ClearBackground(new(13, 34, 56, 255));
			for (var i = 0; i < lines.Count; i++)
				DrawTextEx(font, lines[i], new Vector2(Margin, (Height - lines.Count * FontSize * 1.3f) / 2 + i * FontSize * 1.3f), FontSize, 0, Color.White);
			EndDrawing();
		}
		CloseWindow();
	}

	/// <summary>Words that are too long for a line, such as paths, break anywhere.</summary>
	static List<string> Break(string text, Func<string, bool> fits)
	{
		List<string> lines = [];
		var line = new StringBuilder();
		foreach (var sign in text)
		{
			line.Append(sign);
			if (fits(line.ToString()))
				continue;
			var all = line.ToString();
			var cut = all.LastIndexOf(' ') is > 0 and var blank ? blank : all.Length - 1;
			lines.Add(all[..cut]);
			line.Clear().Append(all[cut..].TrimStart());
		}
		lines.Add(line.ToString());
		return lines;
	}
}
