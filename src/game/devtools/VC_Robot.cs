using Zt4Proto;

namespace ZT4.Client;

/// <summary>Turns the local player into the shooter and adds a robot as the keeper.</summary>
public sealed class VC_Robot : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Game.Instance.SetGameMode(E_GAME_MODE.EGM_SHOOTING);
		Player.AssignRoles(myPlayer!, oppPlayer!);
		oppPlayer!.SetProfile(new() { BasicData = new() { IsRobot = true } });
		MessageDispatcher.Instance.DispatchMessage(new StartShootingMsg());
		// Start a new shot in the practice range, because the new roles would otherwise have no effect.
		GetComponetInView<LocalShootTest>()?.Reset();
		// The robot is ready, so remove this component. Otherwise, it would add the robot again when the next shot reuses the view.
		DestroySelf();
	}
}
