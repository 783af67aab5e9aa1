using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The wardrobe, where players change their clothes, equipment and appearance.</summary>
public sealed partial class PlayerShowView : ViewComponetBase
{
	public const int EquipPanelID = 0, JerseyPanelID = 1, NumberPanelID = 2, CostumePanelID = 3, BaseAppearancePanelID = 4;

	/// <summary>
	/// The two possible widths of the wardrobe's lists, in canvas units: the first on screens wider than 17:9, the second on all others.
	/// </summary>
	const float Wide = 960, Narrow = 700;

	/// <summary>
	/// The default distance between the left edge of the screen and item windows, in canvas units. EquipPartHelper uses the same value.
	/// </summary>
	const float WindowIndent = 240;

	/// <summary>The tabs of the wardrobe.</summary>
	static readonly (string Node, string Icon, string Caption)[] panels =
	[
		("VC_Equips", "UI/Equipments/tab_block_equipment", Texts.EquipmentTab),
		("VC_Jerseys", "UI/Equipments/tab_block_clothes", Texts.Jersey),
		("VC_Number", "UI/Equipments/tab_block_number", Texts.ShirtNumber),
		("VC_Costume", "UI/Equipments/tab_block_Suit", Texts.Costume),
		("VC_BaseAppearance", "UI/Equipments/tab_block_Appearance", Texts.AppearanceTab),
	];

	int showPanelId = -1;
	bool inited;
	TabPageController tabs = null!;
	EquipAttrPanel? attributes;
	VC_Equips? equips;
	VC_Jerseys? jerseys;
	VC_NumberPanel? numbers;
	VC_CostumesShow? costumes;

	/// <summary>The wardrobe that was opened last. Check it with Live(), because it may already have been destroyed.</summary>
	public static PlayerShowView? Instance { get; private set; }

	/// <summary>The type of equipment or part of the face that the player last selected or scrolled to.</summary>
	[NoCopy]
	public int currentPart { get; set; }

	protected override void OnCreated() => Instance = this;

	/// <param name="paras">
	/// The page to open: nothing for the equipment tab, or the id of another tab. To show an expired costume, three values:
	/// "CostumePassDue", its CostumeState and its id
	/// </param>
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		frontRotation = myPlayer?.GetModel()?.LocalRotation ?? frontRotation;
		Init();
		AnimationManager.Instance.SetUpdateMyAnimation(true);
		CheckGuide();
		switch (paras.ElementAtOrDefault(0))
		{
			case null: tabs.TaptabButton(EquipPanelID); break;
			case int tab:
				attributes?.SetFinalAttr();
				tabs.TaptabButton(tab);
				break;
			case "CostumePassDue":
				tabs.TaptabButton(CostumePanelID);
				if (paras.Get<EquipManager.CostumeState>(1) != EquipManager.CostumeState.MultiPassDue)
					CostumeShowPanel.Open(paras.Get<uint>(2));
				break;
		}
		tabs.GetTabButton(EquipPanelID).Node.SetShown("Lock", EquipmentLocked);
		SetRedTip();
		EntityGenerator.Instance.EquipGloves();
		ShowOffers();
		ShowBall();
	}

	void ShowOffers()
	{
		foreach (var button in equipPartButtons.Values)
			button.SetAds();
		SetUpgradeTip();
	}

	void Init()
	{
		if (inited)
			return;
		inited = true;
		var lists = Node.FindChildRecursive("EquipsShow")!;
		lists.Rect!.Width = EquipPartHelper.needShrink ? Narrow : Wide;
		equips = Node.GetBelow<VC_Equips>();
		equips?.SetUpdateLineAction(part => equipPartButtons.GetValueOrDefault(part)?.SetSelected());
		jerseys = Node.GetBelow<VC_Jerseys>();
		jerseys?.SetUpdateLineAction(part => jerseyPartButtons.Find(b => b.Part == part)?.SetSelected());
		numbers = Node.GetBelow<VC_NumberPanel>();
		if (Node.Get<ScrollRect>("VC_Number") is { } scroll)
			scroll.Changed += MarkRarityInView;
		costumes = Node.GetBelow<VC_CostumesShow>();
		attributes = Node.GetBelow<EquipAttrPanel>();

		tabs = TabPageController.Init(Node, "UIPrefab/ViewComponet/Equipment/EquipTabs");
		tabs.FillTabButtons([.. panels.Select(p => p.Icon)], [.. panels.Select(p => (string)TextManager.Instance[p.Caption])],
			[.. panels.Select((_, panel) => (Action)(() => SwitchShow(panel, false)))]);
		tabs.SetCaption(TextManager.Instance[Texts.PlayerScreen]);
		if (tabs.GetHelpButton() is { } helpButton)
		{
			helpButton.Node.Active = true;
			helpButton.Clicked += static () => ViewManager.Instance.OpenWindow(WindowID.Win_PlayerAttribute);
		}
	}

	/// <summary>Measures where the wardrobe's lists are on the screen, so that item windows can open exactly on top of them.</summary>
	internal void MeasureLists()
	{
		if (Node.FindChildRecursive("EquipsShow") is { Rect: { } rect } lists && Canvas.Main is { } mainCanvas)
			EquipPartHelper.SetOffset(
				mainCanvas.Node.ToLocal(lists.ToWorld(new(rect.Min, 0))).X - mainCanvas.Node.Rect!.Min.X - WindowIndent);
	}

	/// <summary>Whether equipment is still locked. It's unlocked when the player reaches the second stadium.</summary>
	internal static bool EquipmentLocked => DataCenter.Instance.UnlockedMaxStaNum <= 1;

	/// <summary>Opens a tab of the wardrobe.</summary>
	/// <param name="force">Whether to update the tab if it's already open</param>
	public void SwitchShow(int show, bool force)
	{
		if (show == showPanelId && !force)
			return;
		if (showPanelId >= 0 && show == EquipPanelID && EquipmentLocked)
		{
			Win_TipBox.Open(StadiumManager.Instance.GetUnlockText(2), closeOther: true);
			tabs.OnTabChanged(showPanelId);
			return;
		}
		TurnPlayer(showPanelId, show);
		showPanelId = show;
		// Hide the attributes while the player changes their face, because a new face doesn't change the attributes.
		attributes?.Node.Active = show != BaseAppearancePanelID;
		for (var i = 0; i < panels.Length; i++)
			if (Node.FindChildRecursive(panels[i].Node) is { } panel)
				panel.Active = i == show;
		if (numbers != null)
			numbers.isShow = show == NumberPanelID;
		switch (show)
		{
			case EquipPanelID: ShowEquips(); break;
			case JerseyPanelID: ShowJerseys(); break;
			case NumberPanelID: ShowNumbers(); break;
			case CostumePanelID: ShowCostumes(); break;
			case BaseAppearancePanelID: ShowLooks(); break;
		}
		SwitchPartButton(show);
		SetRedTip();
	}

	void ShowEquips()
	{
		if (equipPartButtons.Count > 0)
			equips?.RefreshEquipCells();
		else
			equips?.Init();
		InitEquip();
		attributes?.SetFinalAttr();
	}

	void ShowJerseys()
	{
		if (jerseyPartButtons.Count > 0)
			jerseys?.RefreshCells();
		else
			jerseys?.Init();
		InitJerseyTabs();
		GuideToJerseys();
	}

	void ShowNumbers()
	{
		InitJerseyNumberTabs();
		numbers?.Show();
		attributes?.SetFinalAttr();
	}

	void ShowCostumes()
	{
		List<uint> shown = [];
		EquipManager.Instance.GetUnExpiredCostumeIds(shown);
		costumes?.SetParams(shown);
		attributes?.SetFinalAttr();
	}

	public override void OnBack(object?[] paras)
	{
		base.OnBack(paras);
		// Show the player's gloves again. The character may have lost them if its clothes changed while the store was open.
		EntityGenerator.Instance.EquipGloves();
		SwitchShow(showPanelId, true);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		jerseys?.ReciveMessage(message);
		equips?.ReciveMessage(message);
		costumes?.ReciveMessage(message);
		numbers?.ReceiveMessage(message);
		var notice = message as ClientInnerMsg;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgRedTipUpdate: SetRedTip(); break;
			case OPCODE_GAME.OpGainBaseAppearance: hasNewLooks = true; break;
			case OPCODE_GAME.MsgEquipUpgrade:
				EquipUpgrade.Open((uint)notice!.Get<int>(nameof(EquipInnerMsg.EquipId)));
				StartRoutine(RefreshAttr());
				SetUpgradeTip();
				break;
			case OPCODE_GAME.MsgEquipReplace: attributes?.SetFinalAttr(); break;
			case OPCODE_GAME.MsgAppearanceReplace: ReplaceBaseAppearance((uint)notice!.Get<int>(nameof(EquipInnerMsg.AppearanceId))); break;
			case OPCODE_GAME.MsgEquipGuideStep: ContinueGuide(notice!); break;
			case OPCODE_GAME.MsgOpenEquipAttrPanel: attributes?.ShowEquipAttrDiff(notice!.Get<uint>("id")); break;
			case OPCODE_GAME.MsgCloseEquipAttrPanel when !notice!.Get<bool>("equip"):
			case OPCODE_GAME.MsgCloseCostumePartShowPanel when !notice!.Get<bool>("changed"):
				attributes?.SetFinalAttr();
				break;
			case OPCODE_GAME.MsgOpenCostumePartShowPanel: attributes?.ShowCostumeAttrDiff(notice!.Get<uint>("id")); break;
			case OPCODE_GAME.MsgOpenJerseyShowPanel: attributes?.ShowJersyAttrDiff(notice!.Get<uint>("id")); break;
			case OPCODE_GAME.OpReplaceCostume:
				// If the window for a costume part is open, don't update the player's character yet. The window does this when it closes.
				if (!ViewManager.Instance.IsWindowOpen(WindowID.Win_CostumePartShow))
					EntityGenerator.Instance.MyPlayerRebuild(true);
				SpinPlayer();
				StartRoutine(RefreshAttr());
				break;
			case OPCODE_GAME.MsgJerseyChanged: SpinPlayer(); break;
			case OPCODE_GAME.OpReplaceJersey or OPCODE_GAME.OpPrintJerseyNumber or OPCODE_GAME.OpTakeDownJerseyNumber
				or OPCODE_GAME.OpGetEquipedCostume:
				attributes?.SetFinalAttr();
				break;
		}
	}

	/// <summary>Updates the open tab, for example after the player has received cards or an item has expired.</summary>
	public override void OnStateChanged()
	{
		switch (showPanelId)
		{
			case EquipPanelID:
				equips?.RefreshEquipCells();
				ShowOffers();
				break;
			case JerseyPanelID: jerseys?.RefreshCells(); break;
			case NumberPanelID: numbers?.Refresh(); break;
			case CostumePanelID: costumes?.RefreshCells(); break;
			case BaseAppearancePanelID when hasNewLooks: StartRoutine(FillLooks()); break;
		}
		// Don't update the displayed attributes while an item window is open, because they show a preview for that item.
		if (ViewManager.Instance.windowsCount == 0)
			attributes?.SetFinalAttr();
	}

	// Shows the player's actual attributes after an item was upgraded or a costume was changed. An open item window may respond to the same
	// change by showing a preview of the attributes again, so wait for the next frame to replace this preview.
	IEnumerator RefreshAttr()
	{
		yield return null;
		attributes?.SetFinalAttr();
	}

	public override void OnClose()
	{
		base.OnClose();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgClosedEquipPanel));
		EquipManager.Instance.CheckEquipDyeHueChanged();
		EntityGenerator.Instance.MyPlayerRebuild(false);
		HeadSculpture.Instance?.CaptureMyPlayerHead();
		ResetPlayer();
	}

	/// <summary>Sends the new colours of the player's equipment to the server before the game quits.</summary>
	protected override void OnQuit() => EquipManager.Instance.CheckEquipDyeHueChanged();
}
