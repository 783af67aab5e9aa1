using Engine;

namespace ZT4.Client;

/// <summary>Leaves a lesson that the player knows already.</summary>
public sealed class GW_QuitGuid : WidgetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Node.Get<Button>("SkipButton")!.SetClick(GuideSever.Instance.SKipFun);
	}
}
