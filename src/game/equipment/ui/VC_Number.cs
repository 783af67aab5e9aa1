/*
 * Fills a cell either with a jersey number that the player has or with advice on getting numbers
 * of a rarity. ScrollCellIndex picks the form from the list's parameters. For a number with a time
 * limit, Show stores the end time and turns on the countdown, which OnUpdate then keeps current.
 */
using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A jersey number in the wardrobe's list.</summary>
public sealed class VC_Number : EquipmentCell
{
	/// <summary>
	/// Indexed by rarity minus 1, so 1 is green and 6 is black.
	/// </summary>
	static readonly string[] backgroundColours = ["green", "blue", "Violet", "orange", "red", "black"];
	static readonly string[] bonusColours = ["green", "blue", "purple", "yellow", "red"];

	Action<uint>? clickAction;
	long expiredTime;
	bool refreshCountDown;

	[NoCopy]
	public uint numberId { get; set; }

	public override void ScrollCellIndex(int idx, object?[] paras)
	{
		// VC_NumberPanel passes the records for a filled group, where idx is a position in them,
		// and a single false for an empty group, where idx is the rarity.
		if (paras is [List<JerseyNumberRecord> records])
			Show(records[idx], OpenDetail);
		else if (paras.Length == 1)
			ShowAsEmpty(idx);
	}

	static void OpenDetail(uint id) => VC_NumberShow.Open(id);

	public void Show(JerseyNumberRecord record, Action<uint>? clickAction)
	{
		(numberId, this.clickAction) = (record.NumberId, clickAction);
		// An ordinary number with a count of 0 is hidden, but a special one stays visible whatever
		// its count.
		if (EquipManager.Instance.GetNumberBaseData(numberId) is not { } number || !number.Special && record.Count == 0)
		{
			Node.Active = false;
			return;
		}
		Node.Active = true;
		Get<Button>()?.SetClick(Tap);
		// Label a jersey number as new only the first time that this list shows it.
		this.SetShown("NewImage", Tips.Instance.NumberHasNew(numberId));
		Tips.Instance.LookedNumber(numberId);
		PrintedNumber.Show(this, number, "NumberRarityImage");
		this.SetText("AttrText", NumberHelper.GetNumberAttrNew(number));
		// The clamp keeps ranks outside the five colours usable: 0 becomes green and 6 becomes
		// red.
		this.SetSprite("AttrBg", "UI/Number/property_" + bonusColours[Math.Clamp(number.Rank, 1, bonusColours.Length) - 1]);

		var (forever, now) = (JerseyNumberRecordHelper.IsForever(record), TimeHelper.utcNow);
		expiredTime = (long)record.ExpireTime;
		// Only special numbers can expire. An end time of 1000 is expired at 1200, which turns the
		// images grey, while at 900 the countdown starts from 100.
		var expired = number.Special && !forever && expiredTime < now;
		refreshCountDown = number.Special && !forever && !expired;
		// Set in both cases, so that a reused cell loses the grey of an expired number.
		foreach (var image in Node.AllBelow<GrayImage>())
			image.SetGrayEnable(expired);
		this.SetShown("NormalBox", !number.Special);
		this.SetShown("SpecialBox", refreshCountDown);
		this.SetText("NumberCountText", record.Count.ToString(CultureInfo.InvariantCulture));
		// Writes the time at once, since OnUpdate would leave the old text until the next second.
		if (refreshCountDown)
			ShowTimeLeft();
	}

	void ShowTimeLeft() => this.SetText("CountDownText", TimeHelper.CountDown(expiredTime - TimeHelper.utcNow));

	/// <summary>Explains how to get jersey numbers of this rarity, because the player has none.</summary>
	public void ShowAsEmpty(int rarity)
	{
		this.SetSprite("Ground", "UI/Number/block_" + backgroundColours[rarity - 1]);
		this.SetText("Text", TextManager.Instance[rarity switch
		{
			1 => Texts.GetNumberFromChests,
			6 => Texts.GetSpecialNumber,
			_ => Texts.GetNumberByCombining,
		}]);
		this.SetSprite("LineIcon", JerseyNumberPartHelper.GetTexPath(rarity, false));
	}

	void Tap()
	{
		this.SetShown("NewImage", false);
		clickAction?.Invoke(numberId);
		// Makes VC_NumberPanel fill its list again if its tab is open.
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgRedTipUpdate));
	}

	protected override void OnUpdate()
	{
		if (refreshCountDown && Timer.UpdateSeconds)
			ShowTimeLeft();
	}
}
