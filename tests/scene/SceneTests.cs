using Engine;
using ZT4.Client;
using static ZT4.Client.CameraManager;

namespace Tests;

public sealed class SceneTests : IDisposable
{
	readonly SceneUnderTest scene = new();

	public void Dispose() => scene.Dispose();

	[Fact]
	public void Every_camera_of_a_match_can_be_switched_on_alone()
	{
		var cameras = CameraManager.Instance!;
		foreach (var type in new[] { CameraType.ShootCamera, CameraType.KeeperCamera, CameraType.MatchCamera, CameraType.PreviewCamera, CameraType.FreedomCamera, CameraType.Back3DCamera, CameraType.ReplayCamera5 })
		{
			cameras.SwitchCamera(type);
			Assert.Equal(type.ToString(), cameras.CurrentCamera!.Node.Name);
			Assert.Equal(type.ToString(), Assert.Single(cameras.GetAllCamera(), c => c.Active && c.Node.Name != "UICamera").Node.Name);
		}
	}

	[Fact]
	public void A_stadium_takes_the_place_of_the_other_and_leaves_what_stands_in_it()
	{
		var guest = Node.Create("Guest", Scenes.Find("Art01"));

		foreach (var _ in new int[2])
			GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art03);
		GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art10);
		scene.Wait(1);

		Assert.Equal(["GameDesign", "Logic", "Art03"], Scenes.Loaded.Select(s => s.Name).Where(n => n != "Start"));
		Assert.Equal("Logic", guest.Parent!.Name);
		Assert.Equal("Art03", Constants.ArtSceneName);
	}
}
