/*
 * Shows one jersey or pair of shorts and previews it on the player's character until the window
 * closes. Open leads through ViewManager to OnOpen and Show, which stores the id and starts the
 * preview, while ShowJersey fills the window and picks ShowOwned or ShowMissing for the main
 * button. Wearing the item or a jersey change runs Show again. The tutorial step is kept in
 * Archive: steps 1 and 2 concern the jersey, 3 to 5 the shorts.
 */
using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a jersey or shorts, which the player can put on.</summary>
public sealed class VC_JerseyShow : SideWindow
{
	const float FingerDelay = 0.5f;

	/// <summary>
	/// The item on display. 0 means none, and OnClose, ReciveMessage and ShowAgain test for that
	/// before they act.
	/// </summary>
	uint jerseyId;

	/// <summary>Whether the player has put on the jersey since this window opened.</summary>
	bool hasPutOnJersey;

	static EquipManager Equip => EquipManager.Instance;

	public override void OnInit()
	{
		if (_inited)
			return;
		base.OnInit();
		this.SetButton("PrintButton", null, Print);
	}

	public static void Open(uint jerseyId) => ViewManager.Instance.OpenWindow(WindowID.Win_JerseyShow, [jerseyId]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Show(paras.Get<uint>(0));
	}

	public void Show(uint jerseyId)
	{
		if (Equip.GetJerseyBaseData(jerseyId) is not { } jersey)
			return;
		// Set this before the calls below, because ShowJersey and PointAtButton read the field. An
		// unknown id has already returned, leaving the previous item in place.
		this.jerseyId = jerseyId;
		WindowStartCourtine(PointAtButton());
		ShowJersey(jersey);

		// The pattern also fails when there is no record, so items that the player doesn't own are
		// previewed too. Only a worn one is not.
		if (Equip.GetJerseyRecord(jerseyId) is not { Equiped: true })
			EntityGenerator.Instance.MyPlayerJerseyPreview(jerseyId);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgOpenJerseyShowPanel).Put("id", jerseyId));
		if (Tips.Instance.IsNewJersey(jerseyId))
			Tips.Instance.LookedJersey(jerseyId);
	}

	void ShowJersey(JerseyBaseData jersey)
	{
		var record = Equip.GetJerseyRecord(jerseyId);
		var number = NumberHelper.NumberBaseData(record);
		this.SetText("NameText", TextManager.Instance[jersey.Name]);
		this.SetSprite("Icon", JerseyHelper.GetIconPath(jersey));
		// The first case that applies wins: the printed number's bonus, then the note that the
		// item is owned, then the fans needed to unlock it.
		this.SetText("SourceText", number != null ? NumberHelper.GetNumberAttr(number) : record != null ? TextManager.Instance[Texts.AlreadyYours]
			: TextManager.Instance.Fill(Texts.UnlocksAtFans, Equip.GetUnlockFansForJerseyShorts(jerseyId)));

		this.SetShown("MaskImage", record == null);
		this.SetShown("CardImage", record == null);
		this.SetShown("PrintButton", record != null);
		this.SetShown("PrintImage", number == null);
		PrintedNumber.Show(this, number);
		// If the player has no jersey numbers, disable the button for printing one.
		if (number == null && Node.Get<Button>("PrintButton") is { } printButton)
			printButton.Interactable = SelectNumberPanel.HasAny;
		if (record != null)
			ShowOwned(record);
		else
			ShowMissing();
	}

	void ShowOwned(JerseyRecord record)
	{
		if (Node.GetBelow<ESlider>() is { } fans)
			fans.Node.Active = false;
		if (Node.Get<Button>("Button") is not { } mainButton)
			return;
		mainButton.SetStyle("green", TextManager.Instance[record.Equiped ? Texts.Worn : "TXT_PutOn"]);
		// The handler holds on to this record, so it has to be set again whenever another item is
		// shown.
		mainButton.SetClick(() => Wear(record));
		mainButton.Interactable = !record.Equiped;
	}

	void ShowMissing()
	{
		var (fans, neededFans) = ((int)(WardrobeNavigation.Me?.Fans ?? 0), Equip.GetUnlockFansForJerseyShorts(jerseyId));
		// With 300 of 1200 fans the bar is at 0.25. The cast avoids integer division, which would
		// give 0 until the goal is reached, and a goal of 0 counts as full instead of being
		// divided by.
		Node.GetBelow<ESlider>()?.SetParams(neededFans > 0 ? (float)fans / neededFans : 1, $"{fans}/{neededFans}", null,
			"UI/Suite/Suit_bar01");
		if (Node.Get<Button>("Button") is not { } mainButton)
			return;
		mainButton.SetStyle("blue", TextManager.Instance[Texts.GetItem]);
		mainButton.SetClick(static () => MonoHelper.StartRoutine(GuideToMatch()));
	}

	void Wear(JerseyRecord record)
	{
		Equip.ReplaceJersey(record);
		hasPutOnJersey = true;
		Show(jerseyId);
		// Step 5 has to be stored before the window closes, because OnClose continues the shorts
		// tutorial only at that step. The jersey needs no such step: OnClose continues it at step
		// 2.
		if (Archive.GetStartEquip() == 1 && Archive.GetEquipStep() == 4 && jerseyId == EquipManager.ShortGuideId)
			Archive.SetEquipStep(5);
		CloseWindow();
	}

	/// <summary>Takes the player to the hub to start an online match, because only online matches win fans.</summary>
	static IEnumerator GuideToMatch()
	{
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
		// Waits for the scene switch before opening the menu and sending the guide message.
		yield return ViewManager.Instance.SwitchTourMatchScene();
		VC_MainMenu.Open(VC_MainMenu.OpenReason.FromStadiums);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgShowTaskGuid).Put("GuidType", 1));
	}

	void Print()
	{
		// With a number printed, the button offers to take it down. Otherwise it lets the player
		// choose one, or does nothing if there is none to choose.
		if (Equip.GetJerseyRecord(jerseyId) is { NumberId: not 0 })
			TakeDownNumberConfirmWindow.Open(jerseyId);
		else if (SelectNumberPanel.HasAny)
			SelectNumberPanel.Open(jerseyId);
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.MsgJerseyChanged && jerseyId != 0 && Node.ActiveInTree)
			StartRoutine(ShowAgain());
	}

	/// <summary>Updates the window, for example after the player has won enough fans to unlock the jersey.</summary>
	public override void OnStateChanged()
	{
		// Calls ShowJersey rather than Show, so the texts and buttons are updated without
		// restarting the preview or the tutorial pointer.
		if (Equip.GetJerseyBaseData(jerseyId) is { } jersey)
			ShowJersey(jersey);
	}

	// If a jersey changes, the player's character is updated, which removes this window's preview. Show it again in the next frame.
	IEnumerator ShowAgain()
	{
		yield return null;
		// Tested again because the window may have closed during the frame that was waited.
		if (jerseyId != 0)
			Show(jerseyId);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (jerseyId == 0)
			return;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgCloseEquipAttrPanel).Put("equip", hasPutOnJersey));
		if (Archive.GetStartEquip() == 1)
			switch (Archive.GetEquipStep())
			{
				case 2 when jerseyId == EquipManager.jerseyGuideId: MonoHelper.StartRoutine(ContinueGuide(2)); break;
				case 5 when jerseyId == EquipManager.ShortGuideId: MonoHelper.StartRoutine(ContinueGuide(5)); break;
			}
		EntityGenerator.Instance.MyPlayerRebuild(true);
		// Reset last, because the tutorial cases above still compare the id.
		jerseyId = 0;
	}

	// Jersey tutorial

	IEnumerator PointAtButton()
	{
		yield return Wait.Seconds(FingerDelay);
		if (Archive.GetStartEquip() != 1 || Node.FindChildRecursive("Button") is not { } mainButton)
			yield break;
		// The step is kept in a local, so the tap stores the one after it: 2 after 1, or 4 after
		// 3.
		var step = Archive.GetEquipStep();
		if (step == 1 && jerseyId == EquipManager.jerseyGuideId || step == 3 && jerseyId == EquipManager.ShortGuideId)
			Tutorial.PointAndBlock(mainButton, PlayerShowView.SkipGuide, () => Archive.SetEquipStep(step + 1));
	}

	static IEnumerator ContinueGuide(int step)
	{
		// Waiting four frames lets OnClose finish, including its call to rebuild the character,
		// before the tutorial's next notice is sent.
		for (var frame = 0; frame < 4; frame++)
			yield return null;
		MessageDispatcher.Instance.DispatchAsyncMessage(PlayerShowView.GuideNotice(step));
	}
}
