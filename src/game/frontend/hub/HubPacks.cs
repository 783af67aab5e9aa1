/*
 * Drives two displays: a banner for the first activity pack, and a box that lists the running pack
 * records. OnOpen wires the buttons and then calls OnStateChanged, which refreshes both displays.
 * The banner's pack name is stored in currBannerPack, which the click action and UpdateTexts read
 * later.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the packs that the player can buy for a limited time.</summary>
public sealed class HubPacks : HubPart
{
	string currBannerPack = "";

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// The box opens only if it exists and is hidden; otherwise, the click hides it.
		OnClick("PackButton", () => ToggleIapPackBox(Node.FindChildRecursive("IapPackDetailBox") is { Active: false }));
		this.SetShown("IapPackDetailBox", false);
		foreach (var banner in (ReadOnlySpan<string>)["IapPackBanner", "IapHatTrick"])
			OnClick(banner, OnBannerPackButtonClick);
		OnStateChanged();
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.MsgReturnMain)
			UpdateTexts();
	}

	public override void OnStateChanged()
	{
		UpdateIapPackBanner();
		RefreshIapPackBox();
	}

	void UpdateIapPackBanner()
	{
		var packs = StoreManager.Instance.GetActivityPacks();
		this.SetShown("IapPackBanner", packs.Count > 0);
		this.SetShown("IapHatTrick", false);
		if (packs.Count == 0)
			return;
		currBannerPack = packs[0];
		this.SetShown("IapHatTrick", currBannerPack == "hat pack");
		this.SetShown("IapPackBanner", currBannerPack != "hat pack");
		UpdateTexts();
	}

	void UpdateTexts()
	{
		if (Node.FindChildRecursive("IapHatTrick")?.Get<Text>("DescText") is { } hatText)
			hatText.Value = TextManager.Instance[Texts.HatTrickPack];
		var pack = StoreManager.Instance.AS_Cycle_packPData?.ActivityPacks.FirstOrDefault()?.ActivityPack_.FirstOrDefault();
		if (currBannerPack == "knight pack" && pack != null
			&& Node.FindChildRecursive("IapPackBanner")?.Get<Text>("DescText") is { } knightText)
			knightText.Value = TextManager.Instance[pack.PackName];
	}

	void OnBannerPackButtonClick() => Win_ActivityDLG.Open(currBannerPack);

	/// <summary>
	/// The list is empty if there are no records yet or the player can't pay.
	/// </summary>
	static List<IapPackRecord> RunningPacks =>
		[.. IapPackManager.Instance.iapPackRecordMsg?.Records.Where(static r => r.EndTime > TimeHelper.utcNow && PayManager.Instance.CanPay) ?? []];

	void ToggleIapPackBox(bool show)
	{
		this.SetShown("IapPackDetailBox", show);
		if (show)
			RefreshIapPackBox();
	}

	/// <summary>Updates the list of packs that haven't expired.</summary>
	public void RefreshIapPackBox()
	{
		var runningPacks = RunningPacks;
		this.SetShown("IapPackBox", runningPacks.Count > 0);
		// The first child of the box holds the slots. At least one slot must exist, because it is
		// the template for further ones.
		if (Node.FindChildRecursive("IapPackDetailBox")?.Children.FirstOrDefault() is not { Children.Count: > 0 } slots)
			return;
		for (var i = 0; i < runningPacks.Count; i++)
		{
			// Existing slots are reused before the first is copied: with two slots and three
			// packs, only the third pack needs a copy.
			var slot = i < slots.Children.Count ? slots.Children[i] : slots.Children[0].Copy(slots);
			slot.Active = true;
			slot.Get<IapPackItem>()?.Refresh(runningPacks[i], this);
		}
		// Surplus slots are hidden rather than destroyed, so a later refresh can reuse them.
		for (var i = runningPacks.Count; i < slots.Children.Count; i++)
			slots.Children[i].Active = false;
	}
}
