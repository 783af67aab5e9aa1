using Engine;
using ZT4.Client;
using Zt4Proto;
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

	[Fact]
	public void The_crowd_jumps_up_for_my_goals_and_my_saves_only()
	{
		foreach (var (mode, goal) in new[] { (E_GAME_MODE.EGM_SHOOTING, false), (E_GAME_MODE.EGM_GOALKEEPING, true), (E_GAME_MODE.EGM_SHOOTING, true), (E_GAME_MODE.EGM_GOALKEEPING, false) })
		{
			Game.Instance.TakeRole(mode);
			MessageDispatcher.Instance.DispatchMessage(new RoundFinishedMsg { RoundRet = new() { IsGoal = goal } });
			scene.Wait(1.1);
			Assert.Equal(goal == (mode == E_GAME_MODE.EGM_SHOOTING), Crowd.Groups.Any(g => g.First == CrowdMove.Stand.First));
			scene.Wait(4);
			Assert.All(Crowd.Groups, g => Assert.Equal(CrowdMove.Sit.First, g.First));
		}
	}
}
