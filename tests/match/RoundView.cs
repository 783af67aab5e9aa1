/*
 * Passes shot and dive messages on to the current shooter and keeper, then advances both state
 * machines and the ball in the frame updates.
 */
using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>Updates the players and the ball like the real match view, but shows nothing.</summary>
public sealed class RoundView : ViewComponetBase
{
	public override void ReciveMessage(IMessage message)
	{
		if (message is SyncShootingCmdMsg shot && Player.GetShooter() is { } shooter)
		{
			// Strength is set first, so it is already in place when Shoot runs.
			shooter.ShootStrength = shot.BallParams.Strength;
			shooter.Shoot(shot.BallParams);
		}
		else if (message is SyncGKeepingCmdMsg dive)
			Player.GetKeeper()?.DiveByParas(dive.KeepParams);
	}

	public override void OnFixedUpdate()
	{
		// Messages may arrive without players, but updates need a keeper and a shooter.
		var keeper = Player.GetKeeper()!;
		keeper.OnFixedUpdate();
		keeper.StateMachine.OnFixedUpdate();
		Player.GetShooter()!.StateMachine.OnFixedUpdate();
		ball!.OnFixedUpdate();
	}

	public override void OnRenderUpdate()
	{
		Player.GetKeeper()!.StateMachine.OnRenderUpdate();
		Player.GetShooter()!.StateMachine.OnRenderUpdate();
	}
}
