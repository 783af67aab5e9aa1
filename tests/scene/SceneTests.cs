/*
 * Checks three things that belong to the whole scene: switching cameras, changing the stadium and
 * the reactions of the crowd. The tests act through the game's own managers and messages, then
 * read the resulting state, letting frames pass where the change takes time.
 */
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
	public void Only_the_selected_match_camera_is_active()
	{
		var cameras = CameraManager.Instance!;
		CameraType[] types =
		[
			CameraType.ShootCamera, CameraType.KeeperCamera, CameraType.MatchCamera, CameraType.PreviewCamera,
			CameraType.FreedomCamera, CameraType.Back3DCamera, CameraType.ReplayCamera5,
		];
		foreach (var type in types)
		{
			cameras.SwitchCamera(type);
			Assert.Equal(type.ToString(), cameras.CurrentCamera!.Node.Name);
			// UICamera is left out, as it may be active beside the selected camera.
			Assert.Equal(type.ToString(), Assert.Single(cameras.GetAllCamera(), c => c.Active && c.Node.Name != "UICamera").Node.Name);
		}
	}

	[Fact]
	public void Changing_the_stadium_keeps_objects_that_were_added_to_the_scene()
	{
		var guest = Node.Create("Guest", Scenes.Find("Art01"));

		// Switching to the same stadium twice must not load it a second time.
		foreach (var _ in new int[2])
			GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art03);
		GameSceneManager.Instance.SwitchArtSceneImmediate(GameSceneManager.SceneName.Art10);
		scene.Wait(1);

		Assert.Equal(["GameDesign", "Logic", "Art03"], Scenes.Loaded.Select(s => s.Name).Where(n => n != "Start"));
		// The guest's own scene, Art01, is gone by now, so the node must have moved to Logic to
		// survive.
		Assert.Equal("Logic", guest.Parent!.Name);
		Assert.Equal("Art03", Constants.ArtSceneName);
	}

	[Fact]
	public void The_crowd_only_cheers_for_the_local_players_goals_and_saves()
	{
		(E_GAME_MODE, bool)[] rounds =
		[
			(E_GAME_MODE.EGM_SHOOTING, false), (E_GAME_MODE.EGM_GOALKEEPING, true),
			(E_GAME_MODE.EGM_SHOOTING, true), (E_GAME_MODE.EGM_GOALKEEPING, false),
		];
		foreach (var (mode, goal) in rounds)
		{
			Game.Instance.SetGameMode(mode);
			MessageDispatcher.Instance.DispatchMessage(new RoundFinishedMsg { RoundRet = new() { IsGoal = goal } });
			scene.Wait(1.1);
			// A goal while shooting and no goal while keeping both make this true, so the crowd
			// must stand.
			Assert.Equal(goal == (mode == E_GAME_MODE.EGM_SHOOTING), Crowd.Groups.Any(g => g.First == CrowdAnimation.Stand.First));
			scene.Wait(4);
			Assert.All(Crowd.Groups, g => Assert.Equal(CrowdAnimation.Sit.First, g.First));
		}
	}
}
