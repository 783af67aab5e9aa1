using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using Desktop;
using Engine;

namespace Tests;

/// <summary>
/// Runs the complete game in real time in a window on a virtual screen. Tests control it with the mouse and the keyboard.
/// </summary>
sealed class WindowUnderTest : IDisposable
{
	/// <summary>The maximum number of frames to wait for animations to end before a screenshot.</summary>
	const int SettlingFrames = 30;

	readonly string folder = Directory.CreateTempSubdirectory("penalty-window-").FullName;
	readonly string screenshotFolder;
	readonly HashSet<string> savedScreenshots = [];
	readonly List<ChildProcess> programs = [];
	nuint window;

	/// <param name="screenshotFolder">The name of the folder for the screenshots</param>
	public WindowUnderTest(string screenshotFolder, params string[] screenOptions)
	{
		this.screenshotFolder = Path.Combine(Screenshots.Folder, screenshotFolder);
		if (Directory.Exists(this.screenshotFolder))
			Directory.Delete(this.screenshotFolder, recursive: true);
		Screen = new(screenOptions);
	}

	public VirtualScreen Screen { get; }

	public ChildProcess Program { get; private set; } = null!;

	/// <summary>
	/// Whether the game is paused during mouse and keyboard input. It then receives all input in a single frame, like on a very slow computer.
	/// </summary>
	public bool IsVerySlow { get; set; }

	/// <summary>Whether screenshots of all windows are saved, including those that are only closed.</summary>
	public bool SavesAllScreenshots { get; init; }

	/// <summary>The state of the game's window in the last frame.</summary>
	public WindowReport Report { get; private set; } = new(0, 0, "", [], null, null);

	/// <summary>The errors and crashes of all programs that this test has started.</summary>
	public IEnumerable<string> Errors => programs.SelectMany(p => p.Log).Where(l => l.StartsWith("error") || l.StartsWith("Unhandled"));

	/// <summary>The data folder of the game's own server.</summary>
	public string ServerData => Path.Combine(folder, "game", "server");

	/// <summary>Starts the game with this test's data folder.</summary>
	public ChildProcess Run(string[] environment, params string[] arguments)
	{
		// Disable the sound device, and leave some processor cores to the other tests.
		programs.Add(new(
			[
				$"DISPLAY={Screen.Name}", "LIBGL_ALWAYS_SOFTWARE=1", "LP_NUM_THREADS=3",
				"ALSA_CONFIG_PATH=/dev/null", "PULSE_SERVER=unix:/dev/null", .. environment
			],
			[
				ChildProcess.PathOf("Desktop", "penalty"),
				"--data", Path.Combine(folder, "game"), "--content", ServerUnderTest.ContentFolder, .. arguments
			]));
		return programs[^1];
	}

	/// <summary>Starts a separate server, like for a match between two people.</summary>
	public ChildProcess RunServer(params string[] arguments)
	{
		programs.Add(new([],
			[
				ChildProcess.PathOf("Server", "penalty-server"),
				"--data", Path.Combine(folder, "server"), "--content", ServerUnderTest.ContentFolder,
				"--host", "127.0.0.1", "--login-port", "0", .. arguments
			]));
		return programs[^1];
	}

	/// <summary>Starts the game and waits for its first frame.</summary>
	public void Start(params string[] arguments)
	{
		Program = Run([], ["--onlooker", "--no-lesson", .. arguments]);
		NextFrame();
		window = Screen.Windows(Device.ProductName).Single();
		// Move the window away from the corner, so that window and screen coordinates differ.
		Screen.RunCommands($"windowmove {window} 40 30 windowfocus {window}");
	}

	/// <summary>Closes the game with the window's close button.</summary>
	public void Close()
	{
		Screen.Close(window);
		Assert.True(Program.WaitForEnd() == 0, Program.Diagnostics);
	}

	public void Resize(int width, int height)
	{
		Screen.RunCommands($"windowsize {window} {width} {height}");
		Until(() => (Report.Width, Report.Height) == (width, height), "the new size");
	}

	/// <summary>Waits for the next frame.</summary>
	public void NextFrame() => RequestFrame("");

	void RequestFrame(string screenshotPath)
	{
		Program.SendLine(screenshotPath);
		Report = JsonSerializer.Deserialize<WindowReport>(Program.ReadLine())!;
	}

	/// <summary>Saves a screenshot, unless there already is one with this name.</summary>
	/// <param name="settle">Whether to wait up to half a second for animations to end</param>
	public void SaveScreenshot(string name, bool settle = true)
	{
		if (!savedScreenshots.Add(name))
			return;
		var watch = Stopwatch.StartNew();
		for (var frame = 0; settle && frame < SettlingFrames && (frame < 2 || watch.Elapsed.TotalSeconds < 0.5); frame++)
			NextFrame();
		RequestFrame(Path.Combine(screenshotFolder, $"{savedScreenshots.Count:00}-{name}.png"));
	}

	/// <summary>Waits until a condition is met, and checks it in every frame.</summary>
	public void Until(Func<bool> condition, string expected)
	{
		var watch = Stopwatch.StartNew();
		for (NextFrame(); !condition(); NextFrame())
			if (watch.Elapsed > ChildProcess.Timeout)
			{
				SaveScreenshot("failed", settle: false);
				var clickable = string.Join(", ", Report.Widgets.Where(w => w.Touchable).Select(w => w.Name));
				Assert.Fail(
					$"Timeout while waiting for {expected}. Clickable widgets in {Report.View}: {clickable}\n{Program.Diagnostics}");
			}
	}

	public bool Shows(string name) => Report.Widgets.Any(w => w.Name == name);

	public bool ShowsText(string words) => Report.Widgets.Any(w => w.Text?.Contains(words) == true);

	public string? TextOf(string name) => Report.Widgets.FirstOrDefault(w => w.Name == name && w.Text != null)?.Text;

	public WindowReport.Widget? FindClickable(string name) => Report.Widgets.FirstOrDefault(w => w.Name == name && w.Touchable);

	public bool CanClick(string name) => FindClickable(name) != null;

	/// <summary>Waits until a widget can be clicked and has stopped moving.</summary>
	public WindowReport.Widget WaitForWidget(string name)
	{
		WindowReport.Widget? previous = null;
		Until(() => HasStopped(previous, previous = FindClickable(name)), name);
		return previous!;
	}

	static bool HasStopped(WindowReport.Widget? previous, WindowReport.Widget? now) =>
		previous != null && now != null && Math.Abs(now.X - previous.X) + Math.Abs(now.Y - previous.Y) <= 2;

	public void Click(string name) => Click(WaitForWidget(name));

	/// <summary>Clicks a widget as quickly as possible, then moves the mouse away.</summary>
	/// <param name="nextCommands">Further xdotool commands to run immediately after the click</param>
	public void Click(WindowReport.Widget widget, string nextCommands = "") =>
		RunCommands($"{MoveTo(widget.X, widget.Y)} mousedown 1 mouseup 1 {MoveTo(2, Report.Height / 2)} {nextCommands}");

	/// <summary>Swipes for a tenth of a second. Positions are in pixels from the window's upper left corner.</summary>
	public void Swipe(int x, int y, int right, int up)
	{
		const int Steps = 10;
		var moves = Enumerable.Range(1, Steps).Select(i => $"sleep 0.01 {MoveTo(x + right * i / Steps, y - up * i / Steps)}");
		RunCommands($"{MoveTo(x, y)} mousedown 1 {string.Join(' ', moves)} mouseup 1");
	}

	string MoveTo(int x, int y) => string.Create(CultureInfo.InvariantCulture, $"mousemove --window {window} {x} {y}");

	/// <summary>Runs xdotool commands, then waits until the game has processed them.</summary>
	void RunCommands(string commands)
	{
		if (IsVerySlow)
			Program.Freeze(() => Screen.RunCommands(commands));
		else
			Screen.RunCommands(commands);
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
