/*
 * Shows one item, previews it on the player's model, and lets the player wear, upgrade, dye or
 * obtain it. Show stores the item, tries it on and calls Refresh, which draws the card and then
 * the locked, owned or missing state. Messages lead back to Show, and state changes to Refresh. An
 * equip_id of 0 means that no item is shown: the message, state, dye and close handlers test it
 * before they use equipment, which is null until the first Show. OnClose undoes a preview that
 * didn't end in wearing the item.
 */
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows an item of equipment, which the player can put on, upgrade or dye.</summary>
public sealed class EquipShowWindow : SideWindow
{
	const float NotOwnedFontScale = 0.7f, MaxFill = 1.05f;

	const int EpicChest = 30201, FreeChest = 31101;

	uint equip_id;
	Equipment equipment = null!;
	Slider? hueSlider;
	float lvTextSize;

	/// <summary>Whether the player has put on the displayed item.</summary>
	bool hasPutOnShownItem;

	/// <summary>Whether the player has put on any item since this window opened.</summary>
	bool hasPutOnItem;

	public Colour coinColor { get; set; } = Colour.White;

	public Colour coinNotEnoughColor { get; set; } = Colour.White;

	public Colour NoSelectButtonColor { get; set; } = new(0.86f, 0.86f, 0.86f);

	public override void OnInit()
	{
		// A second pass would subscribe Dye to the slider again, and could store an already
		// reduced font size in lvTextSize.
		if (_inited)
			return;
		base.OnInit();
		lvTextSize = Node.Get<Text>("LvText")?.FontSize ?? 0;
		this.SetButton("SelectButton", null, Wear);
		this.SetButton("UpButton", null, Upgrade);
		this.SetButton("BuyButton", TextManager.Instance[Texts.GetItem], GoToCardSource);
		hueSlider = Node.Get<Slider>("DyeHueSlider");
		if (hueSlider != null)
			hueSlider.Changed += Dye;
	}

	public static void Open(uint id) => ViewManager.Instance.OpenWindow(WindowID.Win_EquipShowWindow, [id]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Show(paras.Get<uint>(0));
	}

	public void Show(uint equip_id)
	{
		// An unknown id leaves the previous item on display.
		if (EquipManager.Instance.GetEquipment(equip_id) is not { } item)
			return;
		(this.equip_id, equipment, hasPutOnShownItem) = (equip_id, item, false);
		// The item is stored first, so if this assignment raises Changed, Dye compares the item's
		// hue with itself and returns.
		if (hueSlider != null)
			hueSlider.Value = item.DyeHue;
		Notify(OPCODE_GAME.MsgOpenEquipAttrPanel, "id", equip_id);
		TryOn();
		Refresh();
	}

	void Refresh()
	{
		ShowCard();
		this.SetText("AttributeText", DescribeBonuses());

		// An item is locked while its stadium level is above the highest one unlocked; Refresh
		// then stops before the card count and buttons.
		var locked = DataCenter.Instance.UnlockedMaxStaNum < equipment.stadiumLv;
		this.SetShown("SelectPanel", !locked);
		this.SetText("UnlockedText", StadiumManager.Instance.GetUnlockText(equipment.stadiumLv), show: locked);
		if (locked)
			return;
		this.SetText("FragCountText", $"{equipment.fragmentCount}/{equipment.GetUpCardCost()}");
		if (equipment.alreadyHave)
			ShowOwned();
		else
			ShowMissing();
		this.SetShown("AdsButton", EquipPartButton.OfferedItem == equipment);
	}

	void ShowCard()
	{
		this.SetSprite("BgImage", EquipRarityHelper.GetBG222ImagePath(equipment.rarity));
		this.SetSprite("EquipIcon", equipment.iconPath);
		var isBasic = equipment.rarity == Rarity.BASIC;
		this.SetShown("RankLabel", !isBasic);
		if (!isBasic)
		{
			this.SetSprite("RankLabel", equipment.RankIconPath);
			this.SetText("RankText", TextManager.Instance[equipment.RankText]);
		}
		this.SetText("EquipNameText", equipment.name);
		// The size is computed from the one recorded in OnInit, so repeated refreshes don't shrink
		// the text further. A size of 25 becomes 17 for an item that the player doesn't own.
		if (Node.Get<Text>("LvText") is { } level)
			(level.Value, level.FontSize) = equipment.alreadyHave
				? ((string)TextManager.Instance[Texts.LevelShort] + equipment.rank, lvTextSize)
				: ((string)TextManager.Instance[Texts.NotOwnedYet], MathF.Truncate(lvTextSize * NotOwnedFontScale));
	}

	void TryOn()
	{
		if (!equipment.isEquiping)
			EntityGenerator.Instance.MyPlayerChangedEquip(equip_id);
	}

	/// <summary>Lists the attributes that the displayed item improves.</summary>
	string DescribeBonuses()
	{
		if (EquipManager.Instance.GetEquipAttribute(equip_id) is not { } attributes)
			return "";
		List<(string Line, int Value)> lines = [];
		// ATTR_COUNT is the exclusive end of the range, and attributes with a value of 0 are left
		// out.
		for (var name = EquipUpAttr.AttrName.POWER; name < EquipUpAttr.AttrName.ATTR_COUNT; name++)
			if (attributes.currentAttr(name) is not 0 and var value)
				lines.Add(($"{EquipUpAttr.GetString(name)} +{value}", value));
		// Boots with exactly three bonuses get two lines: the largest bonus alone, then the other
		// two together. Other items get one line per bonus.
		if (lines.Count != 3 || equipment.part != Part.Boots)
			return string.Join('\n', lines.Select(l => l.Line));
		// On a tie, the first of the largest values wins.
		var best = lines.FindIndex(l => l.Value == lines.Max(m => m.Value));
		// The remainder wraps round the three lines: with values 3, 5 and 4, best is 1, so the
		// second line holds entries 2 and 0.
		return $"{lines[best].Line}\n{lines[(best + 1) % 3].Line}, {lines[(best + 2) % 3].Line}";
	}

	void ShowOwned()
	{
		this.SetShown("BuyButton", false);
		this.SetShown("DescText", false);
		this.SetShown("UpButton", true);
		this.SetShown("SelectButton", true);
		// The golden button is the recommended one.
		var recommendsWearing = equipment is { isEquiping: false, canUpgrade: false };
		// The two buttons get opposite styles: wearing is gold if the item is neither worn nor
		// ready to upgrade, and upgrading is gold in the other cases.
		Node.Get<Button>("UpButton")?.SetStyle(recommendsWearing ? "green" : "gold");
		if (Node.Get<Button>("SelectButton") is { Label: { } caption } equipButton)
		{
			equipButton.SetStyle(recommendsWearing ? "gold" : "green",
				TextManager.Instance[equipment.isEquiping ? Texts.Worn : "TXT_PutOn"]);
			equipButton.Interactable = !equipment.isEquiping;
			if (equipment.isEquiping)
				caption.Colour = NoSelectButtonColor;
		}

		var isMaxRank = equipment.IsMaxRank;
		foreach (var name in (string[])["FragCountText", "SliderBGImage", "CardImage", "Cost"])
			this.SetShown(name, !isMaxRank);
		this.SetText("UpText", TextManager.Instance[Texts.Upgrade], show: !isMaxRank);
		this.SetText("MaxLvText", TextManager.Instance[Texts.MaxRank], show: isMaxRank);
		if (Node.Get<Button>("UpButton") is { } upgradeButton)
			upgradeButton.Interactable = !isMaxRank;
		// At the highest rank there is no price to show, so the light is switched off here;
		// otherwise ShowPrice sets it.
		if (isMaxRank)
			SetLight(false);
		else
			ShowPrice();
	}

	void ShowPrice()
	{
		var (neededCards, coins) = (equipment.GetUpCardCost(), equipment.GetUpCoinCost());
		// If Me is null, the comparison is false and the price counts as unaffordable.
		var canPay = WardrobeNavigation.Me?.CoinCount >= coins;
		SetLight(canPay && equipment.canUpgrade);
		ShowBar(neededCards, MaxFill);
		var hasEnoughCards = equipment.fragmentCount >= neededCards;
		this.SetSprite("CoinImage", hasEnoughCards ? "UI/kit/icon-coin" : "UI/Common/icon_card");
		// Missing cards take precedence over the coin price: with 3 of 10 cards, the button shows
		// the card icon and "3/10".
		this.SetText("CostText", hasEnoughCards ? coins.ToString(CultureInfo.InvariantCulture) : $"{equipment.fragmentCount}/{neededCards}");
		if (Node.Get<Text>("CostText") is { } price)
			price.Colour = canPay && hasEnoughCards ? coinColor : coinNotEnoughColor;
	}

	void ShowMissing()
	{
		var neededCards = equipment.GetUpCardCost();
		this.SetShown("BuyButton", true);
		this.SetShown("CardImage", true);
		this.SetShown("UpButton", false);
		this.SetShown("SelectButton", false);
		ShowBar(neededCards, 1);
		this.SetText("DescText", TextManager.Instance.Fill(Texts.CardsNeeded, neededCards - equipment.fragmentCount));
	}

	void ShowBar(int neededCards, float maxFill)
	{
		this.SetShown("SliderBGImage", true);
		// With 12 of 10 cards the ratio of 1.2 is cut to maxFill: 1.05 for an owned item, so the
		// bar runs slightly past its background, and 1 for a missing one. If no cards are needed,
		// the bar is empty and the division is skipped.
		if (Node.FindChildRecursive("SliderBGImage") is { Rect: { } background } bar && bar.FindChildRecursive("SliderImage")?.Rect is { } fill)
			fill.Width = background.Width * (neededCards > 0 ? Math.Clamp((float)equipment.fragmentCount / neededCards, 0, maxFill) : 0);
	}

	void SetLight(bool on)
	{
		if (Node.Get<UIFlowLight>("UpButton") is not { } light)
			return;
		if (on)
			light.Enable();
		else
			light.Disable();
	}

	static void Notify<T>(OPCODE_GAME code, string key, T value) where T : notnull =>
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code).Put(key, value));

	/// <summary>Changes the colour of the displayed item. The server receives the new colour when the player leaves the wardrobe.</summary>
	void Dye(float value)
	{
		// Moves of less than 1 from the stored hue are ignored, which spares the model needless
		// changes.
		if (equip_id == 0 || MathF.Abs(value - equipment.DyeHue) < 1)
			return;
		EntityGenerator.Instance.MyPlayerChangedEquip(equip_id, value);
		// For an item that the player doesn't own, the colour is just a preview on the model and
		// the stored hue stays as it was.
		if (equipment.alreadyHave)
			equipment.DyeHue = value;
	}

	void Wear()
	{
		// The worn item must be read and compared before ReplaceEquip changes it. If nothing is
		// worn for this part, the new item counts as better.
		var worn = EquipManager.Instance.GetEquipmentWithPart(equipment.part);
		var isBetter = worn?.AttrUp(equip_id) ?? true;
		// OnClose reads both flags: one keeps it from rebuilding the model, the other goes into
		// the closing message. They must therefore be set before CloseWindow.
		hasPutOnItem = hasPutOnShownItem = true;
		EquipManager.Instance.ReplaceEquip(equip_id, 0);
		SoundsManger.Instance.Play(isBetter ? SoundID.equip_up : SoundID.equip_down);
		if (Player.GetMyPlayer()?.GetModel() is { } model)
			Effects.Instance.Play(isBetter ? EffectID.Effect_SportDrink : EffectID.Effect_TiredUp,
				model.Position + new Vector3(0, 0.03f, 0), 1);
		CloseWindow();
	}

	void Upgrade()
	{
		if (equipment.IsMaxRank)
			return;
		// Cards are checked before coins: an item that can't be upgraded leads to a source of
		// cards, and a lack of coins opens the window for missing assets.
		if (!equipment.canUpgrade)
			GoToCardSource();
		else if (WardrobeNavigation.Me?.CoinCount >= equipment.GetUpCoinCost())
			EquipManager.Instance.UpgradeEquip(equip_id);
		else
			Win_LackAssets.Open(GetAssetsType.Coin);
	}

	/// <summary>Opens the store, where the player can buy cards for the item, or a chest that may contain them.</summary>
	void GoToCardSource()
	{
		// The store is chosen only if it sells this item and the player has enough diamonds for
		// it; otherwise the item's rarity decides the chest.
		if (StoreManager.Instance.itemStoreData.ItemsData.FirstOrDefault(goods => goods.ItemId == equip_id) is { } sold
			&& WardrobeNavigation.Me?.Diamond >= sold.Price)
			WardrobeNavigation.ToEquipmentStore(equipment.part, equip_id);
		else
			GoToChest(equipment.rarity == Rarity.EPIC ? EpicChest : FreeChest);
	}

	public override void ReciveMessage(IMessage message)
	{
		if (equip_id == 0 || !Node.ActiveInTree)
			return;
		switch (message.OpCode())
		{
			// A change of player data matters only if the list of changed properties includes the
			// equipment; the condition doesn't apply to the two codes below.
			case OPCODE_GAME.MsgMyPlayerDateChanged
				when ((ClientInnerMsg)message).Get<List<PLAYER_DATA>>("propties")?.Contains(PLAYER_DATA.PpEquipments) == true:
			case OPCODE_GAME.OpEquipUpgrade or OPCODE_GAME.OpDiamondChanged:
				Show(equip_id);
				break;
			case OPCODE_GAME.MsgEquipReplace:
				ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
				Show(equip_id);
				break;
			case OPCODE_GAME.OpAdsReward: ShowReward((AdsReward)message); break;
		}
	}

	/// <summary>Updates the displayed item, for example after the player has received cards for it.</summary>
	public override void OnStateChanged()
	{
		// Calling Refresh instead of Show keeps hasPutOnShownItem and doesn't repeat the preview
		// or the opening message.
		if (equip_id != 0)
			Refresh();
	}

	void ShowReward(AdsReward reward)
	{
		// The button checks the remaining videos again, and hides if none are left.
		Node.GetBelow<EquipAdsButton>()?.Show();
		Show(equip_id);
		// Without a granted reward there is nothing to present, so the loading window that
		// EquipAdsButton opened is closed here.
		if (!AdsUtility.GrantedReward(reward))
		{
			ViewManager.Instance.CloseCircleLoadingWindow();
			return;
		}
		ReceiveRewardHandler.Show(VC_GiftItem.Of(reward), closeOther: true);
	}

	public override void OnClose()
	{
		base.OnClose();
		Notify(OPCODE_GAME.MsgCloseEquipAttrPanel, "equip", hasPutOnItem);
		// The model still wears the preview if the item was neither put on here nor worn before,
		// so it is rebuilt. The id is tested first because equipment may still be null.
		if (equip_id != 0 && !hasPutOnShownItem && !equipment.isEquiping)
			EntityGenerator.Instance.MyPlayerRebuild(true);
		SetLight(false);
		// Cleared last, because the check above needs the id; from here on, messages and slider
		// changes are ignored until the next Show.
		equip_id = 0;
	}
}
