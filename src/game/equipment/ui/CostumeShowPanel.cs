/*
 * Lists a costume's parts with the share collected, the bonuses, and buttons to renew expired
 * parts or wear the costume. Show fills the window from a costume id and reuses the cells of
 * earlier calls. A message that arrives while a costume is shown updates the buttons at once and
 * the cells a frame later. Closing sets costume to null, which makes later messages do nothing.
 */
using System.Collections;
using System.Globalization;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a costume with all its parts.</summary>
public sealed class CostumeShowPanel : SideWindow
{
	const string CellTemplate = "UIPrefab/ViewComponet/Equipment/VC_CostumePart";

	readonly List<VC_CostumePart> cells = [];
	Costume? costume;

	static EquipManager Equip => EquipManager.Instance;

	public static void Open(uint costumeId) => ViewManager.Instance.OpenWindow(WindowID.Win_CostumeShow, [costumeId]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Show(paras.Get<uint>(0));
	}

	public void Show(uint costumeId)
	{
		costume = Equip.GetCostume(costumeId);
		if (costume == null)
		{
			Log.Error("VC_Costume Error: costume is null, costumeId = " + costumeId);
			return;
		}
		CheckCostumePassDue();
		this.SetText("CostumeNameText", CostumeText.Name(costume.CostumeName));
		ShowCollected(costumeId);
		this.SetText("EffectsText", CostumeText.DescribeEffects(costume));
		ShowParts(costume);
	}

	void ShowCollected(uint costumeId)
	{
		var (parts, valid) = (0, 0);
		Equip.GetCostumeValidNumber(costumeId, ref parts, ref valid);
		// A costume with no parts gives 0 instead of dividing by zero; 2 valid parts out of 3 give
		// "67".
		var percent = (parts > 0 ? valid * 100f / parts : 0).ToString("F0", CultureInfo.InvariantCulture);
		this.SetText("NumberText", $"{(string)TextManager.Instance[Texts.CostumeCollected]} {percent}%");
	}

	/// <summary>Lists the parts of a costume.</summary>
	void ShowParts(Costume costume)
	{
		// Parts that belong to the suit are skipped below, because the suit's own cell stands for
		// them.
		var suitParts = costume.Parts.FirstOrDefault(p => p.Part == Part.Costume)?.SubParts;
		var content = Node.FindChildRecursive("Content")!;
		var template = ResourceManager.Instance.Load<Node>(CellTemplate)!;
		if (content.Get<GridLayout>() is { } grid)
		{
			grid.Columns = VC_Equips.Columns;
			// The columns share the content's width, less the spacing, while the height comes from
			// the template.
			grid.CellSize = new(content.Rect!.Width / VC_Equips.Columns - grid.Spacing.X, template.Rect!.Height);
		}
		var index = 0;
		foreach (var part in costume.Parts)
		{
			if (suitParts?.Contains(part.PartId) == true)
				continue;
			if (index == cells.Count)
				cells.Add(template.Copy(content).Get<VC_CostumePart>()!);
			cells[index++].Show(part.PartId);
		}
		// Cells left over from a costume with more parts are hidden but stay in the list for
		// reuse.
		for (; index < cells.Count; index++)
			cells[index].Node.Active = false;
	}

	void CheckCostumePassDue()
	{
		if (costume == null)
			return;
		// The count stays 0 if a single part isn't renewable, which hides the renewal button.
		var count = 0;
		if (costume.Parts.All(p => p.Renewable))
			Equip.CalcAllPassDueRenewalFeeCost(out count, costume.CostumeId);
		this.SetShown("RenewalButton", count > 0);
		// This has to follow the line that shows or hides RenewalButton, because ShowWearAll reads
		// that button's Active state.
		ShowWearAll(costume);
		// The click handler captures the id and not the field, which OnClose sets to null.
		var id = costume.CostumeId;
		this.SetButton("RenewalButton", TextManager.Instance[Texts.RenewAll],
			() => CostumeRenewalFeeAllPanel.Open(id, () => Equip.CostumeRenewalFeeAll(id)));
	}

	/// <summary>Shows the button that puts on the whole costume, unless the player has to renew expired parts first.</summary>
	void ShowWearAll(Costume costume)
	{
		var parts = costume.Parts.Select(static p => p.PartId).Where(CanWear).ToArray();
		// One wearable part isn't enough for this button, and a visible renewal button takes
		// precedence over it.
		this.SetShown("WearAllButton", parts.Length > 1 && Node.FindChildRecursive("RenewalButton") is { Active: false });
		this.SetButton("WearAllButton", null, () =>
		{
			foreach (var part in parts)
			{
				Equip.ReplaceCostumePart(part, false);
				if (Tips.Instance.IsNewCostumePart(part))
					Tips.Instance.LookedCostumePart(part);
			}
		});
	}

	/// <summary>
	/// A part qualifies if it isn't worn yet, has been combined and hasn't passed its end time.
	/// </summary>
	static bool CanWear(uint partId) =>
		!Equip.CostumePartEquiped(partId) && Equip.GetCostumePartData(partId) is { Combined: true } data && data.EndTime >= TimeHelper.utcNow;

	public override void ReciveMessage(IMessage message)
	{
		if (Closed || costume == null)
			return;
		WindowStartCourtine(Refresh());
		CheckCostumePassDue();
	}

	IEnumerator Refresh()
	{
		yield return null;
		foreach (var cell in cells)
			cell.Refresh();
		// The window may have closed during the frame that this coroutine waited.
		if (costume != null)
			ShowCollected(costume.CostumeId);
	}

	public override void OnClose()
	{
		base.OnClose();
		PlayerShowView.Instance.Live()?.SetRedTip();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgCloseEquipAttrPanel).Put("equip", false));
		costume = null;
		EntityGenerator.Instance.MyPlayerRebuild(true);
	}
}
