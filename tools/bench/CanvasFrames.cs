/*
 * Times whole frames of the game's canvas against plain Raylib calls, first with still widgets and
 * then with moving ones. Run is lazy, so the window stays open while the caller reads the rows.
 * For each state, Compare runs some frames untimed, converts the painter's current quads into
 * Raylib rectangles and then times both ways in alternation.
 */
using System.Diagnostics;
using System.Numerics;
using Desktop;
using Engine;
using Raylib_cs;
using Tests;
using static Raylib_cs.Raylib;
using Image = Engine.Image;
using Texture = Engine.Texture;

namespace Bench;

/// <summary>Compares a canvas full of images and texts with direct Raylib calls that draw the same quads.</summary>
static class CanvasFrames
{
	/// <summary>
	/// 2000 widgets in 50 columns make 40 rows. Each way is timed for 40 turns of 4 frames, 160
	/// frames in all.
	/// </summary>
	const int Widgets = 2000, Columns = 50, Turns = 40, FramesInTurn = 4;

	public static IEnumerable<Row> Run()
	{
		Assets.Open(ServerUnderTest.ContentFolder);
		using var window = new Window(1280, 720);
		var widgets = CreateWidgets(Canvas.Create());
		var positions = Array.ConvertAll(widgets, w => w.AnchoredPosition);

		yield return Compare("at rest", window, () => { });
		yield return Compare("all in motion", window, () =>
		{
			for (var i = 0; i < Widgets; i++)
				widgets[i].AnchoredPosition = positions[i] + 9 * new Vector2(MathF.Sin(Clock.Now * 4 + i), MathF.Cos(Clock.Now * 4 + i));
		});
	}

	/// <summary>Creates two images for every text. Together, they cover the screen about twice.</summary>
	static UIRect[] CreateWidgets(Canvas canvas)
	{
		var cell = Canvas.Reference / new Vector2(Columns, Widgets / Columns);
		var sprites = Enumerable.Range(1, 12).Select(i => Assets.Load<Sprite>($"UI/kit/club-sign-{i:00}")).ToArray();
		var widgets = new UIRect[Widgets];
		for (var i = 0; i < Widgets; i++)
		{
			var node = Node.Create("Widget", canvas.Node);
			node.Add(i % 3 == 2 ? new Text { Value = $"{i}" } : new Image { Sprite = sprites[i % sprites.Length] });
			widgets[i] = node.Rect!;
			widgets[i].Size = new(54);
			// The row comes from an integer division: widget 51 is in column 1, row 1, so its
			// centre is 1.5 cells along both axes before half the canvas is subtracted.
			widgets[i].AnchoredPosition = cell * new Vector2(i % Columns + 0.5f, i / Columns + 0.5f) - Canvas.Reference / 2;
		}
		return widgets;
	}

	static Row Compare(string state, Window window, Action move)
	{
		// These frames aren't timed. They fill the painter with the quads of this state and keep
		// one-time costs out of the first turn.
		for (var i = 0; i < 60; i++)
			GameFrame();
		var quads = ToRaylibQuads(Canvas.Main!.Painter.Quads);
		// Alternating lets a slow phase of the machine affect both sides, and the ratio is taken
		// within each turn before the median. The raw side repeats the same captured quads, even
		// when the widgets move.
		var turns = Enumerable.Range(0, Turns).Select(_ => (Own: Time(GameFrame), Bare: Time(() => RaylibFrame(quads)))).ToList();
		return Row.AtMost($"{Widgets} widgets {state}, relative to raw calls", turns.Median(t => t.Own / t.Bare), 1.3, "0.00 x",
			$"{turns.Median(t => t.Own):0.0} ms against {turns.Median(t => t.Bare):0.0} ms, {quads.Length} quads");

		void GameFrame()
		{
			move();
			UIPointer.Frame();
			World.Frame(1 / 60f);
			window.Draw();
		}
	}

	static double Time(Action frame)
	{
		var start = Stopwatch.GetTimestamp();
		for (var i = 0; i < FramesInTurn; i++)
			frame();
		return Stopwatch.GetElapsedTime(start).TotalMilliseconds / FramesInTurn;
	}

	/// <summary>
	/// Uploads each distinct texture once. Raylib wants source rectangles in pixels and counts Y
	/// from the top: at a height of 720, an upper edge at 700 becomes 20. The size is the diagonal
	/// between two corners, which presumes upright quads.
	/// </summary>
	static (Texture2D Texture, Rectangle From, Rectangle To)[] ToRaylibQuads(IReadOnlyList<UIQuad> quads)
	{
		var textures = quads.Select(q => q.Texture).Distinct().ToDictionary(t => t, Upload);
		return [.. quads.Select(q => (textures[q.Texture],
			new Rectangle(q.UvMin * q.Texture.Size, (q.UvMax - q.UvMin) * q.Texture.Size),
			new Rectangle(q.UpperLeft.X, Screen.Height - q.UpperLeft.Y, q.UpperRight - q.LowerLeft)))];
	}

	static unsafe Texture2D Upload(Texture texture)
	{
		// Raylib copies the pixels during the load call, so they need to be pinned only until
		// then.
		fixed (byte* pixels = texture.PixelSpan)
		{
			var uploaded = LoadTextureFromImage(new()
			{
				Data = pixels,
				Width = texture.Width,
				Height = texture.Height,
				Mipmaps = 1,
				Format = PixelFormat.UncompressedR8G8B8A8
			});
			SetTextureFilter(uploaded, TextureFilter.Bilinear);
			SetTextureWrap(uploaded, TextureWrap.Clamp);
			return uploaded;
		}
	}

	static void RaylibFrame((Texture2D Texture, Rectangle From, Rectangle To)[] quads)
	{
		BeginDrawing();
		ClearBackground(Color.Black);
		BeginBlendMode(BlendMode.AlphaPremultiply);
		foreach (var (texture, from, to) in quads)
			DrawTexturePro(texture, from, to, Vector2.Zero, 0, Color.White);
		EndBlendMode();
		EndDrawing();
	}
}
