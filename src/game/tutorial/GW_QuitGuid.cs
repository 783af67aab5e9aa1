using Engine;

namespace ZT4.Client;

/// <summary>A button to leave the tutorial early. Players who are new to the game don't see it.</summary>
public sealed class GW_QuitGuid : WidgetBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		Node.Get<Button>("SkipButton")!.SetClick(GuideSever.Instance.SKipFun);
	}
}
