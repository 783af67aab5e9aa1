using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.EquipUpAttr;

namespace ZT4.Client;

/// <summary>Compares the attributes of an item with the player's current equipment before they buy it.</summary>
public sealed class StoreSingleEquipAttributeShow : BuyWindow
{
	public const string Id = "Store/StoreSingleEquipAttributeShow";

	const float CompareOffset = 240;

	/// <summary>Whether the item is one of today's offers, which expire at midnight.</summary>
	bool isDailyOffer;

	/// <param name="buy">Called when the player buys the item, or null if it can't be bought</param>
	/// <param name="purchasesLeft">How many more times the player can buy the item today, or null if there is no daily limit</param>
	public static void Open(Equipment item, int cards, int price, Action? buy, int? purchasesLeft = null) =>
		ViewManager.Instance.OpenWindow(Id, [item, cards, price, buy, purchasesLeft]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (paras.Get<Equipment>(0) is not { } item)
			return;
		var look = GiftLook.Of(ECSIndexes.Types.IndexType.Equipment, item.id, paras.Get<int>(1));
		ShowItem(look.Name, look.LargeImagePath, "", look.Colour, "x" + look.Count);
		ShowAttributes("EquipAttributes", item);
		isDailyOffer = paras.ElementAtOrDefault(4) is int;
		this.SetText("NoteText", isDailyOffer ? TextManager.Instance.Fill(Texts.LeftToday, paras[4]) : "");
		if (paras.Get<Action>(3) is { } buy)
			SetPrice(paras.Get<int>(2).ToString(CultureInfo.InvariantCulture), DiamondIcon, buy);
		else
			this.SetShown("BuyBtn", false);

		var worn = EquipManager.Instance.GetEquipmentWithPart(item.part);
		this.SetShown("AttributePKView", false);
		this.SetButton("AttributePKButton", null, () => Compare(worn!));
		this.SetShown("AttributePKButton", worn != null && worn != item);
	}

	void Compare(Equipment worn)
	{
		this.SetShown("AttributePKButton", false);
		this.SetShown("AttributePKView", true);
		this.SetText("WornName", worn.name);
		GiftHelper.Show(Node, "WornImage", GiftLook.Of(ECSIndexes.Types.IndexType.Equipment, worn.id, 1).LargeImagePath);
		ShowAttributes("WornAttributes", worn);
		Tween.Move(Node.FindChildRecursive("Both")!, new(-CompareOffset, 0, 0), 0.2f);
	}

	/// <summary>
	/// Lists the attributes that the item improves. If the player doesn't own the item yet, shows the values of its first rank.
	/// </summary>
	void ShowAttributes(string listName, Equipment item)
	{
		if (EquipManager.Instance.GetEquipAttribute(item.id, Math.Max(1, item.rank)) is not { } attributes)
			return;
		CellList.Fill<VC_Attribute, AttrName>(Node.FindChildRecursive(listName)!, "UIPrefab/ViewComponet/VC_AttributeSingle",
			Enumerable.Range((int)AttrName.POWER, AttrName.ATTR_COUNT - AttrName.POWER).Select(static i => (AttrName)i)
				.Where(attribute => attributes.currentAttr(attribute) != 0),
			(row, attribute) => row.SetValue(attributes.currentAttr(attribute), attributes.currentRatio(attribute),
				attributes.maxRatio(attribute), GetString(attribute), false));
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (!isDailyOffer || message is not DailyStore)
			return;
		CloseWindow();
		Win_SystemTip.Open(TextManager.Instance[Texts.NewGoodsInStore]);
	}
}
