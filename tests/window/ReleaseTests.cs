using System.IO.Compression;
using Engine;

namespace Tests;

/// <summary>What is packed for those who only want to play.</summary>
[Collection(nameof(BreakagesInWindow))]
public class ReleaseTests
{
	[Fact]
	public void The_packed_game_starts_where_nothing_else_is_installed()
	{
		var root = Path.GetFullPath(Path.Combine(ServerUnderTest.ContentFolder, ".."));
		using var packing = new Running([], Path.Combine(root, "tools", "release"), "linux-x64");
		var packed = packing.Hear();
		Assert.True(packing.WaitForEnd() == 0, packing.Story);
		Assert.Contains(Device.Version, packed);

		var folder = Directory.CreateTempSubdirectory("penalty-release-");
		ZipFile.ExtractToDirectory(Path.Combine(root, packed), folder.FullName);
		using var screen = new VirtualScreen();
		using (var game = new Running(["-i", $"DISPLAY={screen.Name}", "LIBGL_ALWAYS_SOFTWARE=1", "ALSA_CONFIG_PATH=/dev/null", "PULSE_SERVER=unix:/dev/null"],
			Path.Combine(folder.FullName, Path.GetFileNameWithoutExtension(packed), "penalty"), "--data", Path.Combine(folder.FullName, "data"), "--onlooker"))
		{
			game.Say("");
			Assert.Contains("\"View\"", game.Hear());
		}
		folder.Delete(recursive: true);
	}
}
