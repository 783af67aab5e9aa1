using System.Diagnostics;
using System.Text.Json;
using Engine;
using Tests;

namespace Bench;

/// <summary>The program as "./play" builds it, over the data of a player whom its server knows, with a <see cref="Pilot"/> on board.</summary>
sealed class RealProgram : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-bench-").FullName;

	public RealProgram()
	{
		using var game = new GameUnderTest("bench");
		game.Register("Ana");
		var data = Path.GetDirectoryName(Stored.Folder)!;
		foreach (var file in Directory.GetFiles(data, "*", SearchOption.AllDirectories).Where(f => !f.EndsWith(".lock")))
		{
			var copy = Path.Combine(folder, Path.GetRelativePath(data, file));
			Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
			File.Copy(file, copy);
		}
	}

	/// <param name="play">false ends it as soon as the hub shows</param>
	public Flight Run(bool play)
	{
		var report = Path.Combine(folder, "flight.json");
		File.Delete(report);
		using var program = Process.Start(new ProcessStartInfo(Path.Combine(ServerUnderTest.ContentFolder, "..", "out", "game", "penalty"), ["--data", folder, "--no-lesson"])
		{
			Environment = { ["DOTNET_STARTUP_HOOKS"] = typeof(Pilot).Assembly.Location, [Pilot.Plays] = $"{play}", [Pilot.Report] = report },
			RedirectStandardOutput = true,
			RedirectStandardError = true,
		})!;
		program.BeginOutputReadLine();
		var log = program.StandardError.ReadToEndAsync();
		if (!program.WaitForExit(TimeSpan.FromMinutes(play ? 6 : 1)))
			program.Kill();
		return File.Exists(report) ? JsonSerializer.Deserialize<Flight>(File.ReadAllText(report))! : throw new IOException($"The game didn't finish.\n{log.Result}");
	}

	public void Dispose() => Directory.Delete(folder, recursive: true);
}
