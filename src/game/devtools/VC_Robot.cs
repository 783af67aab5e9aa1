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
		// Remove this component, because the robot is ready. The practice range reuses its view for every shot, so the component would otherwise
		// run again and restart each new shot.
		DestroySelf();
	}
}
