/*
 * Fills a reusable list cell with the state of one jersey or pair of shorts, reading it afresh
 * from EquipManager on each SetParams call. The index that the list passes in is the jersey's id,
 * not its position. A tap opens the detail window, and a tutorial message can make the cell point
 * at itself.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A jersey or shorts in the wardrobe's list.</summary>
public sealed class VC_Jersey : EquipmentCell
{
	bool hasClickAction;

	public uint JerseyId { get; private set; }

	public override void ScrollCellIndex(int idx, object?[] paras) => SetParams((uint)idx);

	public void SetParams(uint id)
	{
		JerseyId = id;
		EquipManager.Instance.SetGuideCell(this);
		// The cell is bound to other jerseys over time, but one handler is enough, because Open
		// reads JerseyId at the moment of the tap.
		if (!hasClickAction)
			Get<Button>()?.SetClick(Open);
		hasClickAction = true;
		if (EquipManager.Instance.GetJerseyBaseData(id) is not { } jersey)
		{
			Node.Active = false;
			return;
		}
		// Brings back a cell that was hidden earlier for an id without base data.
		Node.Active = true;
		// Label a jersey as new only the first time that this list shows it.
		var isNew = Tips.Instance.IsNewJersey(id);
		this.SetShown("NewImage", isNew);
		if (isNew)
			Tips.Instance.LookedJersey(id);
		var worn = EquipManager.Instance.IsUsingJersey(id);
		this.SetShown("SelectedBGImage", worn);
		this.SetShown("SelectedIcon", worn);
		this.SetText("NameText", TextManager.Instance[jersey.Name]);
		this.SetSprite("JerseyIcon", JerseyHelper.GetIconPath(jersey));

		var record = EquipManager.Instance.GetJerseyRecord(id);
		// No record means not owned, which shows the mask. A record with NumberId 0 is owned but
		// has no number printed, which shows the brush.
		this.SetShown("MaskImage", record == null);
		this.SetShown("BrushImage", record is { NumberId: 0 });
		PrintedNumber.Show(this, NumberHelper.NumberBaseData(record));
		// Needing 500 fans and having 320 gives 180. An owned jersey gives 0, which hides the fan
		// label below, as does a negative result.
		var missingFans = record == null
			? EquipManager.Instance.GetUnlockFansForJerseyShorts(id) - (int)(WardrobeNavigation.Me?.Fans ?? 0)
			: 0;
		this.SetShown("FansForJersey", missingFans > 0);
		this.SetText("RequiredFansCount", $"+{GetValueHelper.Instance.GetValue(missingFans)}");
	}

	// Clear the id when the jersey is scrolled off the screen, so that the tutorial doesn't point at it.
	public override void OnPoolDispose() => JerseyId = 0;

	void Open()
	{
		VC_JerseyShow.Open(JerseyId);
		Tips.Instance.LookedJersey(JerseyId);
		this.SetShown("NewImage", false);
	}

	public override void ReceiveMsg(IMessage message)
	{
		if (message is not ClientInnerMsg { Opcode: OPCODE_GAME.MsgEquipGuideStep } notice || notice.Get<int>("StartEquipButtonGuide") != 1)
			return;
		// Step 1 is about the jersey and step 3 about the shorts, the same pairing that
		// VC_JerseyShow uses when it points at its button.
		var targetId = notice.Get<int>("EquipButtonGuideStep") switch
		{
			1 => EquipManager.jerseyGuideId,
			3 => EquipManager.ShortGuideId,
			_ => 0u,
		};
		if (targetId == JerseyId)
			Tutorial.PointAndBlock(Node, PlayerShowView.SkipGuide);
	}
}
