using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>A view with every control of the kit, and a hand with a mouse and keys to work them.</summary>
sealed class Gallery : IDisposable
{
	static readonly string folder = Path.Combine(ServerUnderTest.ContentFolder, "..", "tests", "ui", "gallery");

	readonly ScreensUnderTest screens = new([.. Directory.EnumerateFiles(folder).Select(file =>
		((Path.GetFileNameWithoutExtension(file) is var name && name == "Gallery" ? "UIPrefab/Views/" : "Gallery/") + name, File.ReadAllText(file)))]);

	/// <param name="page">"Controls", "Lists" or "Words"</param>
	public Gallery(string page = "Controls")
	{
		string[] pages = ["Controls", "Lists", "Words"];
		ScreensUnderTest.Views.SwitchView("Gallery");
		var view = ScreensUnderTest.Views.GetCurrentView!;
		var frame = TabPageController.Init(view);
		frame.SetCaption("Gallery");
		frame.DisablePlayerAssests();
		frame.FillTabButtons(["", "", ""], pages, [.. pages.Select(chosen => (Action)(() => Array.ForEach(pages, name => Node(name).Active = name == chosen)))]);
		Get<Dropdown>("Language").Options = [.. TextManager.Instance.GetLangTypes().Select(TextManager.Instance.GetLangName)];
		Get<ScrollRectEx>("List").FillCells(1000);
		Wait(0.1f);
		Click(frame.GetTabButton(Array.IndexOf(pages, page)).Node);
	}

	/// <summary>Seconds of one frame.</summary>
	public float FrameTime { get; set; } = 1 / 60f;

	/// <summary>What was logged beyond plain news.</summary>
	public IEnumerable<string> Warnings => screens.Log.Where(line => !line.StartsWith("info"));

	public Node Node(string name) => ScreensUnderTest.Find(name) ?? throw new Xunit.Sdk.XunitException($"no \"{name}\"");

	public T Get<T>(string name) where T : class => Node(name).Get<T>()!;

	/// <summary>A point of a widget in pixels, given as shares from its lower left corner.</summary>
	public Vector2 At(string name, float x = 0.5f, float y = 0.5f) => At(Node(name), x, y);

	static Vector2 At(Node node, float x = 0.5f, float y = 0.5f) => Canvas.Main!.WorldToScreen(node.ToWorld(new(node.Rect!.Min + node.Rect.Size * new Vector2(x, y), 0)));

	public void Frame() => screens.Frames(1, FrameTime);

	public void Wait(float seconds) => screens.Frames((int)MathF.Ceiling(seconds / FrameTime), FrameTime);

	public void Mouse(Vector2 at, bool down = false)
	{
		Pointer.Push(new(at, down, Clock.RealNow));
		Frame();
	}

	public void Click(string name) => Click(Node(name));

	void Click(Node node) => Click(At(node));

	public void Click(Vector2 at)
	{
		Mouse(at);
		Mouse(at, down: true);
		Mouse(at);
	}

	/// <summary>Presses and moves; the button stays down.</summary>
	public void Drag(Vector2 from, Vector2 to, float seconds)
	{
		Mouse(from);
		var steps = (int)MathF.Round(seconds / FrameTime);
		for (var i = 0; i <= steps; i++)
			Mouse(Vector2.Lerp(from, to, (float)i / steps), down: true);
	}

	public void Release() => Mouse(Pointer.Position);

	/// <summary>Keys stand in braces: "ab{Left}c".</summary>
	public void Type(string text)
	{
		foreach (var (i, part) in text.Split('{', '}').Index())
		{
			if (i % 2 == 1)
				Keys.Push(part);
			else
				Keys.Type(part);
			Frame();
		}
	}

	/// <summary>The names of the pictures that a widget's node draws now, the lowest first.</summary>
	public string[] SpriteNames(string name) =>
		[.. Node(name).Components.OfType<Image>().Where(image => image.Alpha > 0.99f).Select(image => Path.GetFileName((image.StateSprite ?? image.Sprite)!.Name))];

	public void Picture(string name)
	{
		// What has only just stopped is not yet drawn for its size.
		Canvas.Main!.Paint();
		Screenshots.Save(Path.Combine(Screenshots.Folder, "gallery", name + ".png"));
	}

	public void Dispose() => screens.Dispose();
}
