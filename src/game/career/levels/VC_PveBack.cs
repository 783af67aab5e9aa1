using System.Collections;

namespace ZT4.Client;

/// <summary>Leaves the career and returns to the hub. Can run a callback afterwards.</summary>
public sealed class VC_PveBack : ViewComponetBase
{
	public override bool EscKeyBack => false;

	public static void Open(Action? onLeft = null) => ViewManager.Instance.SwitchView(ViewID.PveBackView, onLeft);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Don't bind the coroutine to this view, because the view may close before the career has been cleaned up.
		MonoHelper.StartRoutine(Leave(paras.Get<Action>(0)));
	}

	static IEnumerator Leave(Action? onLeft)
	{
		yield return PVEServer.Instance.EndGame();
		if (ViewManager.Instance.CurrentViewID != ViewID.PveBackView)
			yield break;
		ViewManager.Instance.SwitchView(ViewID.MainView);
		onLeft?.Invoke();
	}
}
