using Engine;
using ZT4;
using ZT4.Client;

namespace Tests;

public class BootTests
{
	[Fact]
	public void The_start_loads_three_scenes_below_a_picture_and_hands_over()
	{
		using var game = new CoreUnderTest();
		Assert.True(World.Find("Load")!.ActiveInTree);
		game.Until(() => Application.Instance.Initial);
		Assert.Equal(["Start", "Art01", "GameDesign", "Logic"], Scenes.Loaded.Select(s => s.Name));
		Assert.Equal(3 / 18f / 0.9f, LoadProgress.Instance.GetNormalizedProgress(), 3);
		Assert.Empty(game.Errors);
	}
}
