/*
 * Packs the release with the repository's own tool, unpacks it into a temporary folder and starts
 * the game from there. It shares a collection with WindowFailureTests, so xUnit doesn't run the
 * two at the same time.
 */
using System.IO.Compression;
using Engine;

namespace Tests;

/// <summary>Checks the release package for players.</summary>
[Collection(nameof(WindowFailureTests))]
public class ReleaseTests
{
	[Fact]
	public void The_release_package_runs_without_any_additional_software()
	{
		var root = Path.GetFullPath(Path.Combine(ServerUnderTest.ContentFolder, ".."));
		using var packing = new ChildProcess([], Path.Combine(root, "tools", "release"), "linux-x64");
		var packed = packing.ReadLine();
		Assert.True(packing.WaitForEnd() == 0, packing.Diagnostics);
		Assert.Contains(Device.Version, packed);

		var folder = Directory.CreateTempSubdirectory("penalty-release-");
		ZipFile.ExtractToDirectory(Path.Combine(root, packed), folder.FullName);
		using var screen = new VirtualScreen();
		// The -i makes env drop the inherited variables, so only those listed here can help the
		// game.
		using (var game = new ChildProcess(
			["-i", $"DISPLAY={screen.Name}", "LIBGL_ALWAYS_SOFTWARE=1", "ALSA_CONFIG_PATH=/dev/null", "PULSE_SERVER=unix:/dev/null"],
			Path.Combine(folder.FullName, Path.GetFileNameWithoutExtension(packed), "penalty"),
			"--data", Path.Combine(folder.FullName, "data"), "--onlooker"))
		{
			// The line requests a frame, and the answer is its report.
			game.SendLine("");
			Assert.Contains("\"View\"", game.ReadLine());
		}
		folder.Delete(recursive: true);
	}
}
