using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A button in the hub that opens a temporary pack and shows when it expires.</summary>
public sealed class IapPackItem : Component
{
	IapPackRecord? shown;
	HubPacks? packs;

	public void Refresh(IapPackRecord record, HubPacks packs)
	{
		(shown, this.packs) = (record, packs);
		this.SetPicture("Button", IapPackLook.Of((IapPackType)record.Type).Icon);
		Node.Get<Button>("Button")?.SetClick(() => Win_IapPack.Open((IapPackType)record.Type));
	}

	protected override void OnUpdate()
	{
		if (shown == null)
			return;
		var rest = shown.EndTime - TimeHelper.utcNow;
		if (Node.Get<Text>("CountDownText") is { } text)
			text.Value = TimeHelper.CountDown(Math.Max(0, rest));
		if (rest > 0)
			return;
		shown = null;
		packs?.RefreshIapPackBox();
	}
}
