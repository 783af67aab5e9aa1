using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Opens a test page with every UI control, and simulates mouse and keyboard input.</summary>
sealed class Gallery : IDisposable
{
	static readonly string folder = Path.Combine(ServerUnderTest.ContentFolder, "..", "tests", "ui", "gallery");

	readonly ScreensUnderTest screens = new([.. Directory.EnumerateFiles(folder).Select(file =>
		((Path.GetFileNameWithoutExtension(file) is var name && name == "Gallery" ? "UIPrefab/Views/" : "Gallery/") + name,
			File.ReadAllText(file)))]);

	/// <param name="page">"Controls", "Lists" or "Words"</param>
	public Gallery(string page = "Controls")
	{
		string[] pages = ["Controls", "Lists", "Words"];
		ScreensUnderTest.Views.SwitchView("Gallery");
		var view = ScreensUnderTest.Views.GetCurrentView!;
		var tabs = TabPageController.Init(view);
		tabs.SetCaption("Gallery");
		tabs.DisablePlayerAssests();
		tabs.FillTabButtons(["", "", ""], pages,
			[.. pages.Select(selectedPage => (Action)(() => Array.ForEach(pages, name => Node(name).Active = name == selectedPage)))]);
		Get<Dropdown>("Language").Options = [.. TextManager.Instance.GetLangTypes().Select(TextManager.Instance.GetLangName)];
		Get<ScrollRectEx>("List").FillCells(1000);
		Wait(0.1f);
		Click(tabs.GetTabButton(Array.IndexOf(pages, page)).Node);
	}

	/// <summary>The duration of a frame, in seconds.</summary>
	public float FrameTime { get; set; } = 1 / 60f;

	/// <summary>All log lines except normal information.</summary>
	public IEnumerable<string> Warnings => screens.Log.Where(line => !line.StartsWith("info"));

	public Node Node(string name) => ScreensUnderTest.Find(name) ?? throw new Xunit.Sdk.XunitException($"no \"{name}\"");

	public T Get<T>(string name) where T : class => Node(name).Get<T>()!;

	/// <summary>Returns a point of a UI element in screen pixels. (0, 0) is its bottom left corner and (1, 1) its top right corner.</summary>
	public Vector2 PositionOf(string name, float x = 0.5f, float y = 0.5f) => PositionOf(Node(name), x, y);

	static Vector2 PositionOf(Node node, float x = 0.5f, float y = 0.5f) =>
		Canvas.Main!.WorldToScreen(node.ToWorld(new(node.Rect!.Min + node.Rect.Size * new Vector2(x, y), 0)));

	public void RunFrame() => screens.RunFrames(1, FrameTime);

	public void Wait(float seconds) => screens.RunFrames((int)MathF.Ceiling(seconds / FrameTime), FrameTime);

	public void MoveMouse(Vector2 position, bool isPressed = false)
	{
		Pointer.Push(new(position, isPressed, Clock.RealNow));
		RunFrame();
	}

	public void Click(string name) => Click(Node(name));

	void Click(Node node) => Click(PositionOf(node));

	public void Click(Vector2 position)
	{
		MoveMouse(position);
		MoveMouse(position, isPressed: true);
		MoveMouse(position);
	}

	/// <summary>Presses the mouse button and moves the pointer. The button isn't released.</summary>
	public void Drag(Vector2 from, Vector2 to, float seconds)
	{
		MoveMouse(from);
		var steps = (int)MathF.Round(seconds / FrameTime);
		for (var i = 0; i <= steps; i++)
			MoveMouse(Vector2.Lerp(from, to, (float)i / steps), isPressed: true);
	}

	public void Release() => MoveMouse(Pointer.Position);

	/// <summary>Types a text. Special keys are in braces, for example "ab{Left}c".</summary>
	public void Type(string text)
	{
		foreach (var (i, part) in text.Split('{', '}').Index())
		{
			if (i % 2 == 1)
				Keys.Push(part);
			else
				Keys.Type(part);
			RunFrame();
		}
	}

	/// <summary>Returns the names of the images that a UI element currently shows, from back to front.</summary>
	public string[] SpriteNames(string name) =>
		[.. Node(name).Components.OfType<Image>().Where(image => image.Alpha > 0.99f)
			.Select(image => Path.GetFileName((image.StateSprite ?? image.Sprite)!.Name))];

	public void SaveScreenshot(string name)
	{
		// Texts that have just stopped moving are only rendered sharply in the next frame, so draw one first.
		Canvas.Main!.Paint();
		Screenshots.Save(Path.Combine(Screenshots.Folder, "gallery", name + ".png"));
	}

	public void Dispose() => screens.Dispose();
}
