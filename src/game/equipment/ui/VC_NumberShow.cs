/*
 * Shows one number in a side window: its picture, rarity image and attribute text, with one box of
 * controls for normal numbers and another for special ones. Open passes the id through the window
 * manager to OnOpen, and Show then looks up the data and branches to ShowNormal or ShowSpecial.
 * Show can run again in the same window, because OnStateChanged and a finished countdown call it
 * with the stored id. ShowSpecial hands the countdown to OnUpdate through expireTime and
 * refreshCountDown.
 */
using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a jersey number, which the player can print on a jersey.</summary>
public sealed class VC_NumberShow : SideWindow
{
	uint numberId;
	long expireTime;
	bool refreshCountDown;

	public static void Open(uint numberId) => ViewManager.Instance.OpenWindow(WindowID.Win_VC_NumberShow, [numberId]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Show(paras.Get<uint>(0));
	}

	public void Show(uint numberId)
	{
		// Stored before the lookup, because Print, Combine and later refreshes use it. If there is
		// no base data, the window keeps its previous contents.
		this.numberId = numberId;
		if (EquipManager.Instance.GetNumberBaseData(numberId) is not { } number)
			return;
		var record = EquipManager.Instance.GetJerseyNumberRecord(numberId);
		PrintedNumber.Show(this, number, "BG");
		this.SetSprite("NumberRarityImage", NumberHelper.GetBottomRarityImagePath(number));
		this.SetText("AttrText", NumberHelper.GetNumberAttr(number));
		this.SetShown("NormalBox", !number.Special);
		this.SetShown("SpecialBox", number.Special);
		if (number.Special)
			ShowSpecial(number, record);
		else
			ShowNormal(number, record?.Count ?? 0);
	}

	void ShowNormal(JerseyNumberBaseData number, int count)
	{
		// Stops a countdown that a special number may have started in this window, so that
		// OnUpdate doesn't go on with it.
		refreshCountDown = false;
		this.SetText("NumberCountText", "×" + count.ToString(CultureInfo.InvariantCulture));
		this.SetShown("CombineButton", number.Rank < NumberHelper.MaxRank);
		this.SetText("CostCountText", "-" + number.CardsCost.ToString(CultureInfo.InvariantCulture));
		// With a cost of 5, the button is disabled at 4 copies and enabled at 5.
		if (this.SetButton("CombineButton", null, Combine) is { } combineButton)
			combineButton.Interactable = count >= number.CardsCost;
		this.SetText("CombineText", TextManager.Instance[Texts.CombineNumbers]);
		this.SetButton("PrintButton", TextManager.Instance[Texts.PrintNumber], Print);
	}

	/// <summary>Shows a special jersey number, or how to get it if the player doesn't own it.</summary>
	void ShowSpecial(JerseyNumberBaseData number, JerseyNumberRecord? record)
	{
		expireTime = (long)(record?.ExpireTime ?? 0);
		var forever = JerseyNumberRecordHelper.IsForever(record);
		// Without a record, expireTime is 0, which lies in the past. The expiry second itself
		// still counts as valid, just as in OnUpdate.
		var valid = forever || expireTime >= TimeHelper.utcNow;
		refreshCountDown = valid && !forever;
		this.SetShown("ClockImage", refreshCountDown);
		this.SetShown("CountDownText", refreshCountDown);
		if (refreshCountDown)
			ShowTimeLeft();
		if (valid)
			this.SetButton("SpecialButton", TextManager.Instance[Texts.PrintNumber], Print);
		else
			this.SetButton("SpecialButton", TextManager.Instance[Texts.GetItem], () => GoToSource(number.Number));
	}

	void ShowTimeLeft() => this.SetText("CountDownText", TimeHelper.CountDown(expireTime - TimeHelper.utcNow));

	static void GoToSource(int number)
	{
		switch (number)
		{
			case 1: ViewManager.Instance.SwitchView(ViewID.Daily_TaskView, 1); break;
			case 2: ViewManager.Instance.SwitchView(ViewID.NewStoreView, StorePart.DailyPackStore); break;
		}
	}

	void Print()
	{
		CloseWindow();
		SelectJerseyPanel.Open(numberId);
	}

	void Combine()
	{
		EquipManager.Instance.CombineNumber(numberId);
		CloseWindow();
		ViewManager.Instance.OpenWindow(WindowID.Win_CombineNumberResult);
	}

	public override void OnStateChanged() => Show(numberId);

	protected override void OnUpdate()
	{
		if (!refreshCountDown || !Timer.UpdateSeconds)
			return;
		// Show reads the record again. If that is still expired, ShowSpecial clears
		// refreshCountDown and these updates end.
		if (expireTime >= TimeHelper.utcNow)
			ShowTimeLeft();
		else
			// The jersey number has just expired, so show where the player can get it again.
			Show(numberId);
	}
}
