/*
 * Plays the career with taps and swipes, from the hub until the level's id changes. The test gives
 * the registered player 2000 fans on the server, opens the career, and then calls PlayLevel until
 * the next level is reached. Aim is hooked into the game's messages and turns the player's shots
 * towards the current target, so the swipe in PlayLevel doesn't have to be accurate. InLevel tells
 * the steps when the pitch is on the screen.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class CareerJourney
{
	[Fact]
	public void The_first_level_is_played_from_the_hub_and_leads_to_the_next()
	{
		using var game = new GameUnderTest("career");
		GameConfigurations.Instance.SetMyBaseConfig("EnablePVE", true);
		game.Register("Ana");
		var (world, session) = (game.Server.World, game.Server.World.Online.Values.Single());
		world.Do("test", () =>
		{
			session.Player.Fans = session.Player.MaxFans = 2000;
			// The fans were changed in the server's record, so the client has to be told the new
			// number.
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
		game.Until(() => InLevel, "the level");
		var first = PVEServer.Instance.CurrLevelInfo!.Id;
		// Some levels end by chance, and each try costs energy: the way from the first to the next must always go.
		for (var tries = 0; tries < 8 && PVEServer.Instance.CurrLevelInfo!.Id == first; tries++)
			PlayLevel(game);
		Assert.NotEqual(first, PVEServer.Instance.CurrLevelInfo!.Id);
		Assert.Empty(game.Errors);
	}

	static void PlayLevel(GameUnderTest game)
	{
		game.Until(() => InLevel, "the level");
		game.Wait(0.5);
		var level = PVEServer.Instance.CurrLevelInfo!;
		game.Picture($"level-{level.Id}", 0);
		if (level.mode != PveMode.Keeping)
			game.Swipe(0.25, new(597, 141), new(640, 455));
		game.Until(() => PVEServer.Instance.LevelFinished, $"the end of level {level.Id}", 20);
		game.Picture($"done-{level.Id}", 0);
		game.Until(() => ViewManager.Instance.CurrentViewID == ViewID.PveLevelResultView, "the result");
		game.Picture($"result-{level.Id}", 0.3);
		// A win offers OKButton and a defeat one of the restart buttons. If the next level is
		// already running, nothing has to be tapped.
		game.Until(() => InLevel || game.CanTap("OKButton") || Restart(game) != null, "the way on");
		if (game.CanTap("OKButton"))
			game.Tap("OKButton");
		else if (Restart(game) is { } again)
			game.Tap(again);
	}

	static bool InLevel => ViewManager.Instance.CurrentViewID == ViewID.GameView7;

	static string? Restart(GameUnderTest game) => game.CanTap("RestartButton") ? "RestartButton" : game.CanTap("RestartButton2") ? "RestartButton2" : null;

	/// <summary>A shot that leaves the foot goes where the level wants it.</summary>
	static void Aim(IMessage message)
	{
		if (message is not SyncShootingCmdMsg { BallParams: { } shot } || Game.Instance.GameMode != E_GAME_MODE.EGM_SHOOTING || Target is not { } target)
			return;
		(shot.Speed, shot.RotSpeed, shot.ForwardAcc) = (1.8f, 0, 0);
		Vector3 straight = CoordinateSysExt.ToMyVector3(target) - Ball.GetBall()!.GetPosition(), way = straight;
		// The flight time depends on the length of the path, and the path on how far the shot is
		// raised against gravity, so both are approximated in turns. A distance of 9 takes 9 / 1.8
		// = 5 units of time and raises the aim by 12.5 times BallGravity, which makes the next
		// path longer.
		for (var i = 0; i < 20; i++)
		{
			var time = way.Length() / shot.Speed;
			way.Z = straight.Z + Player.GetShooterConfig<float>("BallGravity") * time * time / 2;
		}
		way = Vector3.Normalize(way);
		shot.Direction.Clear();
		shot.Direction.Add([way.X, way.Y, way.Z]);
	}

	static Vector3? Target => PVEServer.Instance.CurrLevelInfo!.mode switch
	{
		PveMode.Target => World.All<PveBazi>().Single().Node.GetBelow<Collider>()!.WorldBounds.Center,
		PveMode.KnockDown => World.All<Collider>().Single(c => c.Node.Path.Contains("PVE_Bowling")).WorldBounds.Center + new Vector3(0, 0.2f, 0),
		_ => null,
	};
}
