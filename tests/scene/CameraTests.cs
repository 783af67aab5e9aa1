using System.Numerics;
using Engine;
using ZT4.Client;
using static ZT4.Client.CameraManager;

namespace Tests;

public sealed class CameraTests
{
	/// <summary>Whether the camera that shows the match has the ball in its picture.</summary>
	static bool SeesBall(Duel duel)
	{
		var at = CameraManager.Instance!.CurrentCamera!.WorldToScreen(duel.Ball.Node.Position);
		return at.Z > 0 && at.X > 0 && at.X < Screen.Width && at.Y > 0 && at.Y < Screen.Height;
	}

	[Fact]
	public void The_ball_stays_in_the_picture_from_both_ends()
	{
		using var duel = new Duel();
		duel.Start();
		foreach (var aim in new Vector3[] { new(3000, 330, 250), new(3000, -330, 20) })
		{
			duel.Until(() => duel.IShoot && duel.Shows(ViewID.GameView7), "my turn");
			duel.Wait(2);
			duel.Shoot(aim);
			Watch(duel);
			Watch(duel);
		}
	}

	static void Watch(Duel duel)
	{
		duel.Until(() => duel.Ball.BallState == BallState.Flying, "a shot");
		duel.Until(() =>
		{
			Assert.True(SeesBall(duel), $"{CameraManager.Instance!.CurrentCamera!.Node.Name} lost the ball at {duel.Ball.GetPosition()}");
			return duel.Ball.BallResult != BallResult.Unknow;
		}, "the verdict");
		duel.Until(() => duel.Ball.BallState == BallState.Ready, "the next round", 40);
	}

	[Fact]
	public void A_replay_is_seen_from_a_side_that_shows_the_kick_spot()
	{
		using var scene = new SceneUnderTest();
		var cameras = CameraManager.Instance!;
		HashSet<string> seen = [];
		Game.Instance.BallPosIndex = 1;
		for (var i = 0; i < 60; i++)
		{
			cameras.ShowReplayCamera();
			seen.Add(cameras.ReplayCamera!.Node.Name);
			Assert.True(cameras.ReplayCamera.Active);
			cameras.StopReplayCamera();
		}
		Assert.Equal([nameof(CameraType.ReplayCamera2), nameof(CameraType.ReplayCamera4)], seen.Order());
	}
}
