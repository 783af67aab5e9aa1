/*
 * Shows a costume part's details and previews it on the player's character if it isn't worn yet.
 * One button serves to renew, find, put on or take off the part, depending on ownership and
 * remaining time. State changes refresh the contents, whereas messages about a changed outfit or
 * end time close the window. Opening and closing are announced through the message dispatcher, and
 * closing also rebuilds the character.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a part of a costume, which the player can put on or take off.</summary>
public sealed class VC_CostumePartShow : SideWindow
{
	const int SecondsPerDay = 86400, WardrobeChest = 30801;

	/// <summary>The first and the last id of the costume parts that players can only win in matches.</summary>
	const uint FirstFromMatches = 52911, LastFromMatches = 52916;

	const float LabelMargins = 110, PriceRoom = 96;

	/// <summary>
	/// 0 while no part is shown: before the first successful Show and after OnClose.
	/// </summary>
	uint partId;

	/// <summary>Whether the player has put on or taken off the costume part in this window.</summary>
	bool changed;

	static EquipManager Equip => EquipManager.Instance;

	static uint CostumeIdOf(uint partId) => EquipManager.PartToCostumeId(partId);

	public static void Open(uint partId) => ViewManager.Instance.OpenWindow(WindowID.Win_CostumePartShow, [partId]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Show(paras.Get<uint>(0));
	}

	public void Show(uint partId)
	{
		if (Equip.GetCostumePart(partId) is not { } part)
			return;
		this.partId = partId;
		Refresh(part);

		// A part that's already worn is visible on the character without a preview.
		if (!Equip.CostumePartEquiped(partId))
			EntityGenerator.Instance.MyPlayerPreviewCostumePart(partId);
		Notify(new ClientInnerMsg(OPCODE_GAME.MsgOpenCostumePartShowPanel).Put("id", partId));
		if (!Tips.Instance.IsNewCostumePart(partId))
			return;
		// Marked as seen before the notice goes out, so that receivers that ask Tips get the new
		// state.
		Tips.Instance.LookedCostumePart(partId);
		Notify(new ClientInnerMsg(OPCODE_GAME.MsgCostumePartLooked));
	}

	void Refresh(CostumePart part)
	{
		this.SetText("PartNameText", CostumeText.Name(part.PartName));
		this.SetSprite("PartIcon", CostumeHelper.GetIcon(part));
		this.SetText("AttrText", CostumeHelper.GetAttr(part));

		var data = Equip.GetCostumePartData(partId);
		var (isOwned, timeLeft) = (data is { Combined: true }, (data?.EndTime ?? 0) - TimeHelper.utcNow);
		this.SetShown("MaskImage", !isOwned);
		// Shown from one second upwards, although UpdateButton treats a part with 0 seconds left
		// as valid.
		this.SetText("RemainTimeText", TextManager.Instance.Fill(Texts.TimeLeft, CostumeText.FormatTimeLeft(Math.Max(0, timeLeft))),
			show: isOwned && timeLeft >= 1);
		var cards = data?.FragCount ?? 0;
		// A part without data counts as having 0 cards.
		Node.GetBelow<ESlider>()?.SetParams((float)cards / part.CardsCost, $"{cards}/{part.CardsCost}", null, "UI/Suite/Suit_bar01");
		UpdateButton(part, isOwned, timeLeft >= 0);
	}

	static void Notify(ClientInnerMsg notice) => MessageDispatcher.Instance.DispatchMessage(notice);

	void UpdateButton(CostumePart part, bool isOwned, bool valid)
	{
		if (Node.Get<Button>("Button") is not { } button)
			return;
		// Only an owned, expired, renewable part can be renewed. Missing parts and expired ones
		// that can't be renewed lead to their source; valid ones can be put on or taken off.
		var canRenew = isOwned && !valid && part.Renewable;
		this.SetShown("Price", canRenew);
		var (label, priceWidth) = (button.Label!.Node.Rect!, canRenew ? PriceRoom : 0);
		// Makes room for the price beside the label: SizeDelta.X is -110 without a price and -206
		// with one.
		label.SizeDelta = label.SizeDelta with { X = -LabelMargins - priceWidth };
		// Moves the label by half of the price's room, -48, so that it's centred in the space that
		// remains.
		label.AnchoredPosition = label.AnchoredPosition with { X = -priceWidth / 2 };
		if (canRenew)
		{
			// ValidTime is in seconds: 604800 is shown as 7 days.
			button.SetStyle("blue", TextManager.Instance.Fill(Texts.RenewForDays, part.ValidTime / SecondsPerDay));
			this.SetText("ShopTimeCoinText", part.RenewalFee.ToString(CultureInfo.InvariantCulture));
			button.SetClick(() => Renew(part));
		}
		else if (!isOwned || !valid)
		{
			button.SetStyle("blue", TextManager.Instance[Texts.GetItem]);
			button.SetClick(() => GoToSource(part));
		}
		else
		{
			// Captured when the button is updated, so a click does what the label said at that
			// time. OnStateChanged updates both.
			var worn = Equip.CostumePartEquiped(partId);
			button.SetStyle(worn ? "dark" : "green", TextManager.Instance[worn ? Texts.TakeOff : "TXT_PutOn"]);
			button.SetClick(() =>
			{
				Equip.ReplaceCostumePart(partId, worn);
				// Reported to the receivers of the closing message in OnClose.
				changed = true;
			});
		}
	}

	static void Renew(CostumePart part)
	{
		// A balance equal to the fee is enough.
		if (WardrobeNavigation.Me?.Diamond < part.RenewalFee)
		{
			Win_LackAssets.Open(GetAssetsType.Gem);
			return;
		}
		Equip.ShopCostumeValidTime(part.PartId);
		// The key is built from the costume's id, so renewing one part resets the setting for the
		// whole costume.
		SavedSettings.Set("Tiped" + CostumeIdOf(part.PartId), 0);
	}

	static void GoToSource(CostumePart part)
	{
		// Chests take precedence over matches. The range for matches includes both ends and is
		// compared with AppearanceId, not with PartId.
		if (part.FromChests)
			GoToChest(WardrobeChest);
		else if (part.AppearanceId is >= FirstFromMatches and <= LastFromMatches)
			ViewManager.Instance.SwitchView(ViewID.MainView);
	}

	public override void ReciveMessage(IMessage message)
	{
		// Messages are ignored while no part is shown or the window is hidden.
		if (partId == 0 || !Node.ActiveInTree)
			return;
		if (message.OpCode() is OPCODE_GAME.MsgCostumeEndTimeChanged or OPCODE_GAME.OpReplaceCostume
			or OPCODE_GAME.OpCostumeShopValidTime or OPCODE_GAME.OpRefreshExpiredCostume)
			CloseWindow();
	}

	/// <summary>
	/// Updates the window, for example after the displayed costume part has expired or the player has received cards for it.
	/// </summary>
	public override void OnStateChanged()
	{
		if (Equip.GetCostumePart(partId) is { } part)
			Refresh(part);
	}

	public override void OnClose()
	{
		base.OnClose();
		// Sent before partId is reset, because the message carries the id. If no part was shown,
		// there is nothing to report.
		if (partId != 0)
			Notify(new ClientInnerMsg(OPCODE_GAME.MsgCloseCostumePartShowPanel).Put("id", partId).Put("changed", changed));
		partId = 0;
		// Runs on each close, even if the player has changed nothing.
		EntityGenerator.Instance.MyPlayerRebuild(true);
	}
}
