using Engine;

namespace ZT4.Client;

/// <summary>Says that the server is closed for now. There is nothing to do but wait.</summary>
public sealed class Win_MaintainTip : UIWindowBase
{
	public override bool EscKeyBack => false;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.Child("Text")!.Get<Text>()!.Value = paras[0]?.ToString() ?? "";
	}
}
