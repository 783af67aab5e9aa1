using Engine;
using ZT4.Client;
using static ZT4.Client.CameraManager;

namespace Tests.Scene;

public sealed class SceneTests : IDisposable
{
	public SceneTests()
	{
		Assets.Open(Path.Combine(AppContext.BaseDirectory.Split("/out/")[0], "content"));
		Template.Register(typeof(CameraManager).Assembly);
		foreach (var name in new[] { "Art01", "GameDesign", "Logic" })
			Scenes.Load(name);
		Dummys.Instance.Initial();
		World.Frame(0.01f);
	}

	public void Dispose() => World.Clear();

	[Fact]
	public void Every_camera_of_a_match_can_be_switched_on_alone()
	{
		var cameras = CameraManager.Instance!;
		foreach (var type in new[] { CameraType.ShootCamera, CameraType.KeeperCamera, CameraType.MatchCamera, CameraType.PreviewCamera, CameraType.FreedomCamera, CameraType.Back3DCamera, CameraType.ReplayCamera5 })
		{
			cameras.SwitchCamera(type);
			Assert.Equal(type.ToString(), cameras.CurrentCamera!.Node.Name);
			Assert.Equal(["UICamera", type.ToString()], World.All<Camera>().Where(c => c.Active).Select(c => c.Node.Name).OrderByDescending(n => n == "UICamera"));
		}
	}
}
