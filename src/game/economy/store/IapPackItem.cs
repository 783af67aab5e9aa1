/*
 * Refresh binds the button to a pack record, and OnUpdate counts down to its end time, then asks
 * HubPacks to update its box.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A button in the hub that opens a temporary pack and shows when it expires.</summary>
public sealed class IapPackItem : Component
{
	IapPackRecord? shownPack;
	HubPacks? hubPacks;

	public void Refresh(IapPackRecord record, HubPacks hubPacks)
	{
		(shownPack, this.hubPacks) = (record, hubPacks);
		this.SetSprite("Button", IapPackLook.Of((IapPackType)record.Type).Icon);
		Node.Get<Button>("Button")?.SetClick(() => Win_IapPack.Open((IapPackType)record.Type));
	}

	protected override void OnUpdate()
	{
		if (shownPack == null)
			return;
		var secondsLeft = shownPack.EndTime - TimeHelper.utcNow;
		if (Node.Get<Text>("CountDownText") is { } text)
			text.Value = TimeHelper.CountDown(Math.Max(0, secondsLeft));
		if (secondsLeft > 0)
			return;
		// Forget the pack first, so that later updates return early instead of requesting a
		// refresh again.
		shownPack = null;
		hubPacks?.RefreshIapPackBox();
	}
}
