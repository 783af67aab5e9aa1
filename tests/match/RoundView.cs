using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>What the match view does for both players and the ball, and nothing of what it shows.</summary>
public sealed class RoundView : ViewComponetBase
{
	public override void ReciveMessage(IMessage message)
	{
		if (message is SyncShootingCmdMsg shot && Player.GetShooter() is { } shooter)
		{
			shooter.ShootStrength = shot.BallParams.Strength;
			shooter.Shoot(shot.BallParams);
		}
		else if (message is SyncGKeepingCmdMsg dive)
			Player.GetKeeper()?.DiveByParas(dive.KeepParams);
	}

	public override void OnFixedUpdate()
	{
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
