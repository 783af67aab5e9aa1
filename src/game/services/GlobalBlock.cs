using Engine;

namespace ZT4.Client;

/// <summary>Blocks all input until a full-screen ad is visible, or until the maximum waiting time is over.</summary>
public sealed class GlobalBlock : UIWindowBase
{
	const long DefaultWaitMs = 10000;

	long endTime;

	public override bool EscKeyBack => false;

	public override bool NeedAnimation => false;

	static long Now => Clock.Utc.ToUnixTimeMilliseconds();

	public static void Open(long milliseconds) => ViewManager.Instance.OpenWindow(WindowID.GlobalBlock, [milliseconds]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		endTime = Now + (paras is [long wait] ? wait : DefaultWaitMs);
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (Now > endTime)
			CloseWindow();
	}
}
