using System.Collections;

namespace ZT4.Client;

/// <summary>The way out of the career. Whoever was sent back for want of energy is told so in the hub.</summary>
public sealed class VC_PveBack : ViewComponetBase
{
	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Not tied to the view: a broken link may take the view away before the career is cleared up.
		MonoHelper.StartRoutine(Leave(paras.Get<bool>(0)));
	}

	static IEnumerator Leave(bool noEnergy)
	{
		yield return PVEServer.Instance.EndGame();
		if (ViewManager.Instance.CurrentViewID != ViewID.PveBackView)
			yield break;
		ViewManager.Instance.SwitchView(ViewID.MainView);
		if (noEnergy)
			Win_PveEnergy.Open();
	}
}
