/*
 * Runs the built game as a separate process on a prepared data folder and returns the performance
 * report it writes. The constructor registers a player inside this process and copies the saved
 * files to a temporary folder. Run starts the game on that folder, and Dispose deletes it.
 */
using System.Diagnostics;
using System.Text.Json;
using Engine;
using Tests;

namespace Bench;

/// <summary>Runs the game as built by "./play", with a logged-in player and an <see cref="AutoPlayer"/>.</summary>
sealed class GameProcess : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-bench-").FullName;

	public GameProcess()
	{
		using var game = new GameUnderTest("bench");
		game.Register("Ana");
		var data = Path.GetDirectoryName(SavedSettings.Folder)!;
		// The game under test is still open here, so its lock files are left out of the copy.
		foreach (var file in Directory.GetFiles(data, "*", SearchOption.AllDirectories).Where(f => !f.EndsWith(".lock")))
		{
			var copy = Path.Combine(folder, Path.GetRelativePath(data, file));
			Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
			File.Copy(file, copy);
		}
	}

	/// <param name="playMatch">Whether to play a match; otherwise the game ends when the hub appears</param>
	public PerformanceReport Run(bool playMatch)
	{
		var report = Path.Combine(folder, "report.json");
		// The report's existence is the sign of success, so one from an earlier run must not
		// remain.
		File.Delete(report);
		var game = Path.Combine(ServerUnderTest.ContentFolder, "..", "out", "game", "penalty");
		// The runtime loads the startup hook's assembly before the game's own Main, which brings
		// the automatic player into an unchanged build.
		using var program = Process.Start(new ProcessStartInfo(game, ["--data", folder, "--no-lesson"])
		{
			Environment =
			{
				["DOTNET_STARTUP_HOOKS"] = typeof(AutoPlayer).Assembly.Location,
				[AutoPlayer.PlayVariable] = $"{playMatch}",
				[AutoPlayer.ReportVariable] = report,
			},
			RedirectStandardOutput = true,
			RedirectStandardError = true,
		})!;
		// Both streams are drained while the game runs, because a full pipe would block it. Only
		// the errors are kept, for the exception below.
		program.BeginOutputReadLine();
		var log = program.StandardError.ReadToEndAsync();
		if (!program.WaitForExit(TimeSpan.FromMinutes(playMatch ? 6 : 1)))
			program.Kill();
		return File.Exists(report)
			? JsonSerializer.Deserialize<PerformanceReport>(File.ReadAllText(report))!
			: throw new IOException($"The game didn't finish.\n{log.Result}");
	}

	public void Dispose() => Directory.Delete(folder, recursive: true);
}
