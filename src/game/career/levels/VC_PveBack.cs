using System.Collections;

namespace ZT4.Client;

/// <summary>The way out of the career, and what comes then in the hub.</summary>
public sealed class VC_PveBack : ViewComponetBase
{
	public override bool EscKeyBack => false;

	public static void Open(Action? then = null) => ViewManager.Instance.SwitchView(ViewID.PveBackView, then);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Not tied to the view: a broken link may take the view away before the career is cleared up.
		MonoHelper.StartRoutine(Leave(paras.Get<Action>(0)));
	}

	static IEnumerator Leave(Action? then)
	{
		yield return PVEServer.Instance.EndGame();
		if (ViewManager.Instance.CurrentViewID != ViewID.PveBackView)
			yield break;
		ViewManager.Instance.SwitchView(ViewID.MainView);
		then?.Invoke();
	}
}
