using Engine;

namespace ZT4.Client;

/// <summary>A button to leave the tutorial, for players who have already completed it.</summary>
public sealed class GW_QuitGuid : WidgetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Node.Get<Button>("SkipButton")!.SetClick(GuideSever.Instance.SKipFun);
	}
}
