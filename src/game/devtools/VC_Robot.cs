using Zt4Proto;

namespace ZT4.Client;

/// <summary>Makes me the shooter and a robot the keeper, in whatever match view is open.</summary>
public sealed class VC_Robot : ViewComponetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Game.Instance.TakeRole(E_GAME_MODE.EGM_SHOOTING);
		Player.ShareRoles(myPlayer!, oppPlayer!);
		oppPlayer!.TakeProfile(new() { BasicData = new() { IsRobot = true } });
		MessageDispatcher.Instance.DispatchMessage(new StartShootingMsg());
		// The range can begin anew in the new roles; a match goes on to its next round.
		GetComponetInView<LocalShootTest>()?.Reset();
		// A view that is kept would open it again with each round.
		DestroySelf();
	}
}
