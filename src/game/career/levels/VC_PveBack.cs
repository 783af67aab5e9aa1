using System.Collections;

namespace ZT4.Client;

/// <summary>The way out of the career.</summary>
public sealed class VC_PveBack : ViewComponetBase
{
	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Not tied to the view: a broken link may take the view away before the career is cleared up.
		MonoHelper.StartRoutine(Leave());
	}

	static IEnumerator Leave()
	{
		yield return PVEServer.Instance.EndGame();
		if (ViewManager.Instance.CurrentViewID == ViewID.PveBackView)
			ViewManager.Instance.SwitchView(ViewID.MainView);
	}
}
