using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class CareerJourney
{
	[Fact]
	public void The_first_chapter_is_played_from_the_hub_to_the_next_one()
	{
		using var game = new GameUnderTest("career");
		GameConfigurations.Instance.SetMyBaseConfig("EnablePVE", true);
		game.Register("Ana");
		var (world, session) = (game.Server.World, game.Server.World.Online.Values.Single());
		world.Do("test", () =>
		{
			session.Player.Fans = session.Player.MaxFans = 2000;
			world.Profiles.Push(session, PLAYER_DATA.PpFans);
		});
		game.Wait(0.5);
		Archive.SetPVEGuide(5);

		game.Tap("SelectStadiumButton");
		game.Until(() => game.Shows("VC_PveMatch(Clone)"), "the modes");
		game.Picture("modes");
		game.Touch(GameUnderTest.Middle(game.Find("VC_PveMatch(Clone)")!.Find("EnterButton")!));
		game.ToHub();
		game.Picture("hub");
		game.Tap("MatchButton");
		game.Until(() => game.Shows("PvePrepareView"), "the announcement");
		game.Picture("announcement", 0.6);
		Game.Instance.HookMsg += Aim;
		for (var level = 0; level < 12 && PVEServer.Instance.CurrBaseLevel == 1; level++)
			PlayLevel(game);
		Assert.Equal(2, PVEServer.Instance.CurrBaseLevel);
		Assert.Empty(game.Errors);
	}

	static void PlayLevel(GameUnderTest game)
	{
		game.Until(() => game.Shows("GameView7"), "the level");
		game.Wait(0.5);
		var level = PVEServer.Instance.CurrLevelInfo!;
		game.Picture($"level-{level.Id}", 0);
		while (!PVEServer.Instance.LevelFinished)
		{
			if (level.mode == PveMode.Keeping)
				game.Frame();
			else
				game.Swipe(0.25, new(597, 86), new(640, 400));
			for (var i = 0; i < 60; i++)
			{
				game.Frame();
				if (level.mode == PveMode.Target && Ball.GetBall()!.Node.Position.Z is > 27 and < 33)
					File.AppendAllText("/tmp/dbg.txt", $"\nDBG {Ball.GetBall()!.Node.Position} {Target} {Ball.GetBall()!.BallResult} {string.Join(',', Goal.GetGoal()!.GetAllPolygonColliders().Select(p => p.Name + p.IsTrigger + p.rect[0] + " " + string.Join("/", p.rect.Take(5))))}");
			}
		}
		game.Picture($"done-{level.Id}", 0);
		game.Until(() => game.Shows("PveLevelResultView"), "the result");
		game.Picture($"result-{level.Id}", 0.3);
		game.Until(() => game.Shows("GameView7") || game.CanTap("OKButton") || Restart(game) != null, "the way on");
		if (game.CanTap("OKButton"))
			game.Tap("OKButton");
		else if (Restart(game) is { } again)
			game.Tap(again);
	}

	static string? Restart(GameUnderTest game) => game.CanTap("RestartButton") ? "RestartButton" : game.CanTap("RestartButton2") ? "RestartButton2" : null;

	/// <summary>A shot that leaves the foot goes where the level wants it.</summary>
	static void Aim(IMessage message)
	{
		if (message is not SyncShootingCmdMsg { BallParams: { } shot } || Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING || Target is not { } target)
			return;
		var way = CoordinateSysExt.ToMyVector3(target) - Ball.GetBall()!.GetPosition();
		(shot.RotSpeed, shot.ForwardAcc) = (0, 0);
		var time = way.Length() / shot.Speed;
		way.Z += Player.GetShooterConfig<float>("BallGravity") * time * time / 2;
		way = Vector3.Normalize(way);
		shot.Direction.Clear();
		shot.Direction.Add([way.X, way.Y, way.Z]);
	}

	static Vector3? Target => PVEServer.Instance.CurrLevelInfo!.mode switch
	{
		PveMode.Target => World.All<PveBazi>().Single().Node.GetBelow<Collider>()!.WorldBounds.Center,
		PveMode.KnockDown => World.All<Collider>().Single(c => c.Node is { Name: "Body", Parent.Name: "PVE_Bowling" }).WorldBounds.Center + new Vector3(0, 0.2f, 0),
		_ => null,
	};
}
