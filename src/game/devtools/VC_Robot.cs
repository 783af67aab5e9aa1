using Zt4Proto;

namespace ZT4.Client;

/// <summary>Turns the local player into the shooter and adds a robot as the keeper. Works in all match views.</summary>
public sealed class VC_Robot : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Game.Instance.SetGameMode(E_GAME_MODE.EGM_SHOOTING);
		Player.AssignRoles(myPlayer!, oppPlayer!);
		oppPlayer!.SetProfile(new() { BasicData = new() { IsRobot = true } });
		MessageDispatcher.Instance.DispatchMessage(new StartShootingMsg());
		// In the practice range, start a new shot with the new roles. In a match, the next round follows anyway.
		GetComponetInView<LocalShootTest>()?.Reset();
		// Remove this component. Views are reused, so it would otherwise run again in every round.
		DestroySelf();
	}
}
