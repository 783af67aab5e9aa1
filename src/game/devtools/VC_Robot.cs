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
		// The practice range must start a new shot to apply the new roles. Matches apply them in the next round.
		GetComponetInView<LocalShootTest>()?.Reset();
		// Views are reused, so remove this component. Otherwise, it would add a robot in every round.
		DestroySelf();
	}
}
