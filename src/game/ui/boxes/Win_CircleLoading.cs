/*
 * Turns an image while the window is open and, if the first parameter is a float, closes after
 * that many seconds with a connection-lost tip.
 */
using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>Shows a loading indicator and blocks all input while the client waits for the server.</summary>
public sealed class Win_CircleLoading : UIWindowBase
{
	Node? loadTf;

	public override bool EscKeyBack => false;

	public override bool NeedAnimation => false;

	protected override void OnCreated() => loadTf = Node.FindChildRecursive("Image");

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Only a float counts: an int such as 5 gives neither timeout nor tip text.
		var hasTimeout = paras.Length > 0 && paras[0] is float;
		this.SetText("TipText", TextManager.Instance["TXT_Ads_Waiting"], show: hasTimeout);
		if (hasTimeout)
			WindowStartCourtine(CloseAfterTimeout(paras.Get<float>(0)));
	}

	IEnumerator CloseAfterTimeout(float seconds)
	{
		yield return Wait.Seconds(seconds);
		Win_SystemTip.Open(TextManager.Instance["TXT_Ads_ConnectionLost"]);
		CloseWindow();
	}

	protected override void OnUpdate()
	{
		// Takes 300 off the Z angle per real second, whatever the frame rate.
		if (loadTf != null)
			loadTf.LocalEuler -= new System.Numerics.Vector3(0, 0, 300 * Clock.RealDelta);
	}
}
