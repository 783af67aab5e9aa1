using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using Desktop;
using Engine;

namespace Tests;

/// <summary>The program itself, in real time and in a real window on a screen in memory, moved by that screen's mouse and keyboard.</summary>
sealed class WindowUnderTest : IDisposable
{
	/// <summary>Frames after which what has just come onto the screen has mostly come to rest, on the fastest machine.</summary>
	const int SettlingFrames = 30;

	readonly string folder = Directory.CreateTempSubdirectory("penalty-window-").FullName;
	readonly string pictures;
	readonly HashSet<string> taken = [];
	readonly List<ChildProcess> programs = [];
	nuint window;

	/// <param name="journey">names the folder of its pictures</param>
	public WindowUnderTest(string journey, params string[] screenOptions)
	{
		pictures = Path.Combine(Screenshots.Folder, journey);
		if (Directory.Exists(pictures))
			Directory.Delete(pictures, recursive: true);
		Screen = new(screenOptions);
	}

	public VirtualScreen Screen { get; }

	public ChildProcess Program { get; private set; } = null!;

	/// <summary>All that the hand does in one go falls between two frames.</summary>
	public bool IsVerySlow { get; set; }

	/// <summary>Windows that are only answered leave their picture too.</summary>
	public bool SavesAllScreenshots { get; init; }

	/// <summary>What the last look has seen.</summary>
	public WindowReport Report { get; private set; } = new(0, 0, "", [], null, null);

	/// <summary>Errors and crashes of all its starts.</summary>
	public IEnumerable<string> Errors => programs.SelectMany(p => p.Log).Where(l => l.StartsWith("error") || l.StartsWith("Unhandled"));

	/// <summary>The folder in which the game's own server keeps everything.</summary>
	public string ServerData => Path.Combine(folder, "game", "server");

	/// <summary>Runs the program over this player's data, whatever comes of it.</summary>
	public ChildProcess Run(string[] environment, params string[] arguments)
	{
		// The machine has no sound device, and its software drawing leaves some processors to the other tests.
		programs.Add(new([$"DISPLAY={Screen.Name}", "LIBGL_ALWAYS_SOFTWARE=1", "LP_NUM_THREADS=3", "ALSA_CONFIG_PATH=/dev/null", "PULSE_SERVER=unix:/dev/null", .. environment],
			[ChildProcess.Built("Desktop", "penalty"), "--data", Path.Combine(folder, "game"), "--content", ServerUnderTest.ContentFolder, .. arguments]));
		return programs[^1];
	}

	/// <summary>Runs a server of its own, as for two people.</summary>
	public ChildProcess RunServer(params string[] arguments)
	{
		programs.Add(new([], [ChildProcess.Built("Server", "penalty-server"), "--data", Path.Combine(folder, "server"), "--content", ServerUnderTest.ContentFolder, "--host", "127.0.0.1", "--login-port", "0", .. arguments]));
		return programs[^1];
	}

	/// <summary>Starts the game and waits for its first frame.</summary>
	public void Start(params string[] arguments)
	{
		Program = Run([], ["--onlooker", "--no-lesson", .. arguments]);
		NextFrame();
		window = Screen.Windows(Device.ProductName).Single();
		// Off the corner, so that the window's pixels are not the screen's.
		Screen.Do($"windowmove {window} 40 30 windowfocus {window}");
	}

	/// <summary>Closes the window by its cross.</summary>
	public void Close()
	{
		Screen.Close(window);
		Assert.True(Program.WaitForEnd() == 0, Program.Diagnostics);
	}

	public void Resize(int width, int height)
	{
		Screen.Do($"windowsize {window} {width} {height}");
		Until(() => (Report.Width, Report.Height) == (width, height), "the new size");
	}

	/// <summary>Waits for the next frame.</summary>
	public void NextFrame() => Ask("");

	void Ask(string picture)
	{
		Program.SendLine(picture);
		Report = JsonSerializer.Deserialize<WindowReport>(Program.ReadLine())!;
	}

	/// <summary>Leaves a picture of the window, unless there is one of this name.</summary>
	/// <param name="settle">lets half a second of the game pass first</param>
	public void SaveScreenshot(string name, bool settle = true)
	{
		if (!taken.Add(name))
			return;
		var watch = Stopwatch.StartNew();
		for (var frame = 0; settle && frame < SettlingFrames && (frame < 2 || watch.Elapsed.TotalSeconds < 0.5); frame++)
			NextFrame();
		Ask(Path.Combine(pictures, $"{taken.Count:00}-{name}.png"));
	}

	/// <summary>Looks at frame after frame until something holds.</summary>
	public void Until(Func<bool> holds, string what)
	{
		var watch = Stopwatch.StartNew();
		for (NextFrame(); !holds(); NextFrame())
			if (watch.Elapsed > ChildProcess.Timeout)
			{
				SaveScreenshot("failed", settle: false);
				Assert.Fail($"{what}: not seen. In {Report.View} can be clicked: {string.Join(", ", Report.Widgets.Where(w => w.Touchable).Select(w => w.Name))}\n{Program.Diagnostics}");
			}
	}

	public bool Shows(string name) => Report.Widgets.Any(w => w.Name == name);

	public bool ShowsText(string words) => Report.Widgets.Any(w => w.Words?.Contains(words) == true);

	public string? TextOf(string name) => Report.Widgets.FirstOrDefault(w => w.Name == name && w.Words != null)?.Words;

	public WindowReport.Widget? FindClickable(string name) => Report.Widgets.FirstOrDefault(w => w.Name == name && w.Touchable);

	public bool CanClick(string name) => FindClickable(name) != null;

	/// <summary>Waits until the widget can be clicked and stands still.</summary>
	public WindowReport.Widget WaitForWidget(string name)
	{
		WindowReport.Widget? before = null;
		Until(() => StandsStill(before, before = FindClickable(name)), name);
		return before!;
	}

	static bool StandsStill(WindowReport.Widget? before, WindowReport.Widget? now) => before != null && now != null && Math.Abs(now.X - before.X) + Math.Abs(now.Y - before.Y) <= 2;

	public void Click(string name) => Click(WaitForWidget(name));

	/// <summary>A click that takes no time at all, after which the mouse is off at once.</summary>
	/// <param name="then">more for the hand to do in the same breath</param>
	public void Click(WindowReport.Widget widget, string then = "") => Do($"{MoveTo(widget.X, widget.Y)} mousedown 1 mouseup 1 {MoveTo(2, Report.Height / 2)} {then}");

	/// <summary>A flick of a tenth of a second, in pixels from the upper left.</summary>
	public void Swipe(int x, int y, int right, int up)
	{
		const int Steps = 10;
		var moves = Enumerable.Range(1, Steps).Select(i => $"sleep 0.01 {MoveTo(x + right * i / Steps, y - up * i / Steps)}");
		Do($"{MoveTo(x, y)} mousedown 1 {string.Join(' ', moves)} mouseup 1");
	}

	string MoveTo(int x, int y) => string.Create(CultureInfo.InvariantCulture, $"mousemove --window {window} {x} {y}");

	/// <summary>Moves the hand, and lets the frames pass in which the game takes a press and its release.</summary>
	void Do(string actions)
	{
		if (IsVerySlow)
			Program.Freeze(() => Screen.Do(actions));
		else
			Screen.Do(actions);
		for (var frame = 0; frame < 3; frame++)
			NextFrame();
	}

	public void Dispose()
	{
		foreach (var program in programs)
			program.Dispose();
		Screen.Dispose();
		Directory.Delete(folder, recursive: true);
	}
}
