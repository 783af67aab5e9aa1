/*
 * Starts a virtual X screen and then the game on it, and drives the game through xdotool
 * processes. The game and the tests exchange nothing but input events and files: a key press asks
 * for a picture, and Look waits for the numbered text and image files that follow. Click builds on
 * Look to find a widget's coordinates, and Dispose ends both processes before deleting the data
 * folder.
 */
using System.Diagnostics;
using System.Globalization;

namespace Tests;

/// <summary>The program itself in a real window on a screen in memory, moved by a real mouse and keyboard.</summary>
sealed class WindowUnderTest : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-window-").FullName;
	readonly string pictures;
	readonly Process screen, program;
	readonly string display;
	int taken;

	/// <param name="journey">names the folder of its pictures</param>
	public WindowUnderTest(string journey, int width = 1280, int height = 720)
	{
		pictures = Path.Combine(ServerUnderTest.ContentFolder, "..", "out", "pictures", journey);
		if (Directory.Exists(pictures))
			Directory.Delete(pictures, recursive: true);
		// Start reads this field, so it must be set before the first process is started.
		display = $":{Random.Shared.Next(200, 60000)}";
		screen = Start("Xvfb", $"{display} -screen 0 {width}x{height}x24 -noreset -nolisten tcp");
		// The program can connect only once the screen accepts clients, and nothing here reports
		// that moment.
		Thread.Sleep(1000);
		program = Start(Program, $"--data {folder} --pictures {pictures} --width {width} --height {height}");
	}

	/// <summary>Built beside the tests, in the same configuration.</summary>
	static string Program => Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", "Desktop", new DirectoryInfo(AppContext.BaseDirectory).Name, "penalty"));

	Process Start(string file, string arguments)
	{
		var start = new ProcessStartInfo(file, arguments) { RedirectStandardError = true, RedirectStandardOutput = true };
		start.Environment["DISPLAY"] = display;
		start.Environment["LIBGL_ALWAYS_SOFTWARE"] = "1";
		var process = Process.Start(start)!;
		// Both streams are redirected, so they must be drained; otherwise a full pipe would block
		// the child process.
		process.BeginErrorReadLine();
		process.BeginOutputReadLine();
		return process;
	}

	void Do(string actions)
	{
		using var tool = Start("xdotool", actions);
		tool.WaitForExit();
	}

	/// <summary>Takes a picture; gives what can be touched, with its place on the screen.</summary>
	public List<(string Path, int X, int Y)> Look(string name)
	{
		Assert.False(program.HasExited, "the program has ended");
		var file = Path.Combine(pictures, $"{taken + 1:000}");
		// The key press is repeated every 300 ms, because the window may not exist yet or may miss
		// it.
		for (var watch = Stopwatch.StartNew(); !File.Exists(file + ".txt"); Thread.Sleep(300))
		{
			Assert.True(watch.Elapsed.TotalSeconds < 60, "the window takes no pictures");
			Do("search --name Penalty windowfocus key F10");
		}
		taken++;
		Thread.Sleep(200);
		// Repeated presses can yield several pictures. Moving on to the highest number returns the
		// newest state and keeps the next call from finding a stale file.
		while (File.Exists(Path.Combine(pictures, $"{taken + 1:000}.txt")))
			taken++;
		file = Path.Combine(pictures, $"{taken:000}");
		var widgets = File.ReadAllLines(file + ".txt").Select(l => l.Split('\t')).Select(c => (c[0], int.Parse(c[1], CultureInfo.InvariantCulture), int.Parse(c[2], CultureInfo.InvariantCulture))).ToList();
		File.Copy(file + ".png", Path.Combine(pictures, $"{taken:000}-{name}.png"), overwrite: true);
		File.Delete(file + ".png");
		return widgets;
	}

	/// <summary>Waits until a widget is there and clicks it.</summary>
	public void Click(string name, double seconds = 60)
	{
		var watch = Stopwatch.StartNew();
		while (true)
		{
			// The slash makes the whole last path segment match, so "Play" doesn't find "Replay".
			// The first of several matches is clicked.
			if (Look(name).Where(w => w.Path.EndsWith("/" + name)).ToList() is [var found, ..])
			{
				Do($"mousemove {found.X} {found.Y} sleep 0.1 mousedown 1 sleep 0.08 mouseup 1");
				return;
			}
			Assert.True(watch.Elapsed.TotalSeconds < seconds, $"no {name} on the screen");
			Thread.Sleep(500);
		}
	}

	public void Type(string text) => Do($"type --delay 60 {text}");

	/// <summary>A flick from one point to another, in pixels from the upper left.</summary>
	public void Swipe(int fromX, int fromY, int toX, int toY, double seconds = 0.2)
	{
		const int Steps = 12;
		// Multiplying before the integer division makes step 12 end exactly on the target: from
		// 640 to 1000, the steps are 670, 700 and so on up to 1000.
		var moves = Enumerable.Range(1, Steps).Select(i => string.Create(CultureInfo.InvariantCulture,
			$"mousemove {fromX + (toX - fromX) * i / Steps} {fromY + (toY - fromY) * i / Steps} sleep {seconds / Steps:0.000}"));
		Do($"mousemove {fromX} {fromY} sleep 0.1 mousedown 1 {string.Join(' ', moves)} mouseup 1");
	}

	public void Dispose()
	{
		foreach (var process in new[] { program, screen })
		{
			if (!process.HasExited)
				process.Kill();
			process.WaitForExit();
			process.Dispose();
		}
		Directory.Delete(folder, recursive: true);
	}
}
