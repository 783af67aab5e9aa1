/*
 * Drives the popup for one skill in one groove type: it fills the texts and buttons from the
 * skill, the player's record of it and the stadium progress, and passes button presses on to the
 * managers. Open packs three arguments, OnOpen unpacks them, and PopUp stores them in fields that
 * the button handlers and helpers read. Acquired skills or changed player data run PopUp again
 * with the stored values, which also fetches the player's record anew. A groove change closes the
 * window instead. The tutorial coroutines wait for the opening animation before they point at a
 * button.
 */
using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the details of a skill and the price of its next level, with buttons to upgrade, buy, equip or remove it.</summary>
public sealed class SkillPopUpMenu : UIWindowBase
{
	const string UpgradeTextName = "UpgradeText";

	Zt4Proto.Skill? skill;
	SkillInfo? skillInfo;
	GrooveType type;
	Action<Zt4Proto.Skill, SkillOperate>? selectAction;
	Button upButton = null!, _LockUpButton = null!, selectButton = null!, _shopButton = null!;
	Text tipText = null!;
	VC_SkillItem skillItem = null!;
	Node? particle;
	bool guideWindowOpened;

	/// <summary>Whether the tutorial blocks all input until the server has confirmed the chosen skill.</summary>
	bool isBlocking;

	/// <summary>The text colour of prices that the player can't afford.</summary>
	public Colour coinNotEnoughColor { get; set; } = Colour.Parse("#FF8B76");

	public Colour coinColor { get; set; } = Colour.Parse("#FFF7E8");

	/// <summary>The text colour of the values that a skill's next level improves.</summary>
	static readonly Colour improvementColour = Colour.Parse("#63DC5E");

	static SkillManager Skills => SkillManager.Instance;

	/// <summary>
	/// A skill without a player record counts as level 1, so its description and next upgrade can
	/// be shown before it is bought.
	/// </summary>
	int Level => skillInfo?.SkillLevel ?? 1;

	int OwnedCount => skillInfo?.OwnedCount ?? 0;

	public override void OnInit()
	{
		// A second run would take another cell from the pool and put it into the same dummy node.
		if (_inited)
			return;
		_inited = true;
		this.SetButton("CloseButton", null, CloseWindow);
		upButton = Node.Get<Button>("UpButton")!;
		_LockUpButton = Node.Get<Button>("LockUpButton")!;
		selectButton = this.SetButton("SelectButton", null, Select)!;
		_shopButton = this.SetButton("ShopButton", null, Buy)!;
		tipText = Node.Get<Text>("TipText")!;
		SetLabel(upButton.Node, UpgradeTextName, TextManager.Instance[Texts.Upgrade]);
		SetLabel(_shopButton.Node, "ShopText", TextManager.Instance[Texts.BuySkill]);

		// The cell comes from a shared pool, so its parent, position and active state are set
		// here, and its component is added only if it has none yet.
		var cell = ZT4.ObjectPool.Instance.Get(PoolType.SkillItem)!;
		cell.SetParent(Node.FindChildRecursive("SkillItemDummy"), keepWorldPose: false);
		cell.LocalPosition = System.Numerics.Vector3.Zero;
		cell.Active = true;
		skillItem = cell.GetOrAdd<VC_SkillItem>();
	}

	/// <summary>
	/// The order of the array must match the indexes that OnOpen reads: skill, groove type,
	/// callback.
	/// </summary>
	public static void Open(Zt4Proto.Skill skill, GrooveType grooveType, Action<Zt4Proto.Skill, SkillOperate> onSelected) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_SkillPopup, [skill, grooveType, onSelected]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		PopUp(paras.Get<Zt4Proto.Skill>(0), paras.Get<GrooveType>(1), paras.Get<Action<Zt4Proto.Skill, SkillOperate>>(2));
		// Reads the fields that PopUp has just set, so it has to come after that call.
		if (skill != null && Archive.GetGuidLevel() == GuidLevel.TaskGet && VC_SkillItem.CanUpgrade(skill, skillInfo))
			Tutorial.Say(Texts.UpgradeSkill, PointAtUpgrade, static () => Archive.SetGuidLevel(GuidLevel.None));
	}

	/// <summary>
	/// Fills the window with the details of a skill. Called again when the player's data has changed, for example their coins.
	/// </summary>
	public void PopUp(Zt4Proto.Skill? skill, GrooveType type, Action<Zt4Proto.Skill, SkillOperate>? action)
	{
		// Stops a wobble left from the previous call and straightens the button. ShowSelection may
		// start a new one below.
		SkillLook.Reset(selectButton.Node);
		selectAction = action;
		if (skill == null)
			return;
		(this.skill, this.type, skillInfo) = (skill, type, Skills.GetSkillInfo(skill.SkillId));
		var data = skill.SkillData;
		this.SetText("SkillNameText", TextManager.Instance[data.Name]);
		this.SetText("SkillDescText", SkillLook.Describe(skill, Level));
		skillItem.SetParams(skill, null, type, true);
		ShowPrice(data);

		// Owning a skill overrides its stadium requirement. With StadiumLv 4 and stadium 3
		// reached, a player who owns 2 of the skill still gets the buttons, while one who owns
		// none sees only the unlock text.
		var isUnlocked = OwnedCount != 0 || DataCenter.Instance.UnlockedMaxStaNum >= data.StadiumLv;
		// Move the description down if the skill's level is above it, or if there are no buttons below it.
		var showsLevel = skillItem.Node.FindChildRecursive("LvImage") is { Active: true };
		this.SetShown("SpaceAbove", !isUnlocked || showsLevel);
		// Below the level, there's only space for one line.
		var description = Node.FindChildRecursive("SkillDescText")!.Rect!;
		description.Size = description.Size with { Y = showsLevel ? 66 : 96 };
		this.SetText("NotUnlockText", StadiumManager.Instance.GetUnlockText(data.StadiumLv), !isUnlocked);
		_LockUpButton.Node.Active = false;
		// Only a first guess for the upgrade button: ShowUpgrade hides it again if the next level
		// needs a higher stadium, so that call must follow.
		upButton.Node.Active = tipText.Node.Active = isUnlocked;
		selectButton.Node.Active = isUnlocked && OwnedCount != 0;
		_shopButton.Node.Active = isUnlocked && OwnedCount == 0;
		if (isUnlocked)
		{
			ShowUpgrade(data);
			ShowSelection();
		}
		if (SkillView.s_isGuiding && !guideWindowOpened)
			WindowStartCourtine(StartEquipSkillGuide());
	}

	void ShowPrice(SkillData data)
	{
		// Any diamond price takes precedence; the coin price counts only if the diamond price is
		// 0.
		var inDiamonds = data.PriceDiamond != 0;
		var price = inDiamonds ? data.PriceDiamond : data.PriceCoin;
		SetLabel(_shopButton.Node, "CurrencyText", price.ToString(CultureInfo.InvariantCulture),
			Skills.CanBuyItem(data.SkillId) ? coinColor : coinNotEnoughColor);
		SetLabel(_shopButton.Node, "BundleText", "+" + data.Bundle);
		_shopButton.Node.SetSprite("CurrencyImage", inDiamonds ? "UI/Common/diamond" : "UI/Common/coin");
	}

	void ShowUpgrade(SkillData data)
	{
		var (next, isMaxLevel) = (VC_SkillItem.Next(skill!, Level), Level >= data.MaxLevel);
		// 0 means that no stadium is missing. If stadium 3 is reached and the next level needs 5,
		// this becomes 5, and the locked button replaces the normal one. Without a next level it
		// is 0, so the normal button stays visible but can't be pressed.
		var requiredStadiumLevel = next != null && DataCenter.Instance.UnlockedMaxStaNum < next.UnlockLevel ? next.UnlockLevel : 0;
		upButton.Node.Active = requiredStadiumLevel == 0;
		_LockUpButton.Node.Active = requiredStadiumLevel != 0;
		upButton.Interactable = next != null;
		upButton.SetShown("MaxLvText", isMaxLevel);
		upButton.SetShown(UpgradeTextName, !isMaxLevel);
		SetLabel(upButton.Node, "MaxLvText", TextManager.Instance[Texts.MaxSkillLevel]);
		upButton.SetShown("CoinImage", next is { GemCost: 0 });
		upButton.SetShown("GemImage", next is { GemCost: > 0 });
		// With nothing left to buy, the tip describes the current level instead of the next one,
		// or stays empty if that level has no entry.
		if (next == null)
		{
			tipText.Colour = improvementColour;
			tipText.Value = skill!.Enhancements.FirstOrDefault(e => e.SkillLevel == Level) is { } currentLevel
				? GetSkillDesc(currentLevel) : "";
			upButton.Get<UIFlowLight>()?.Disable();
			return;
		}

		var canPay = VC_SkillItem.CanPay(next);
		SetLabel(upButton.Node, "CoinText", next.CoinCost.ToString(CultureInfo.InvariantCulture), canPay ? coinColor : coinNotEnoughColor);
		SetLabel(upButton.Node, "GemText", next.GemCost.ToString(CultureInfo.InvariantCulture), canPay ? coinColor : coinNotEnoughColor);
		if (canPay)
			upButton.Get<UIFlowLight>()?.Enable();
		else
			upButton.Get<UIFlowLight>()?.Disable();
		// The button stays clickable when the player can't pay, but then opens the window for the
		// missing currency. The choice is made here, so it holds until the next PopUp.
		upButton.SetClick(canPay ? Upgrade : () => ShowMissingCurrency(next.GemCost > 0));
		tipText.Colour = improvementColour;
		tipText.Value = $"{(string)TextManager.Instance[Texts.LevelShort]} {next.SkillLevel}: {GetSkillDesc(next)}";
		SetLabel(_LockUpButton.Node, UpgradeTextName, StadiumManager.Instance.GetUnlockText(requiredStadiumLevel));
	}

	/// <summary>
	/// An empty value returns early because Bonus would otherwise put a lone "+" behind the text.
	/// </summary>
	string GetSkillDesc(SkillEnhancement level) => level.UpgradeValue.Length == 0 ? "" : SkillLook.Bonus(skill!.SkillData, level.UpgradeValue);

	void ShowSelection()
	{
		var inUse = Skills.OnGroove(skill!.SkillId, type) != SkillManager.grooveNoSkill;
		SetLabel(selectButton.Node, "Text", TextManager.Instance[inUse ? Texts.TakeSkillOut : Texts.EquipSkill]);
		// Draws attention to the button only if pressing it would equip the skill and the groove
		// search finds a place for it.
		if (!inUse && selectButton.Node.Active && Skills.GetNoSkillPos(type) != SkillManager.grooveNoSkill)
			SkillLook.Wobble(selectButton.Node);
	}

	static void ShowMissingCurrency(bool inDiamonds) => Win_LackAssets.Open(inDiamonds ? GetAssetsType.Gem : GetAssetsType.Coin);

	static void SetLabel(Node parent, string name, string value, Colour? colour = null)
	{
		// Labels that the parent lacks are skipped, and without a colour the text keeps its
		// current one.
		if (parent.Get<Text>(name) is not { } text)
			return;
		text.Value = value;
		if (colour is { } newColour)
			text.Colour = newColour;
	}

	// Buttons

	void Upgrade()
	{
		// Looks the next level up before the upgrade is requested, because its cost is reported
		// afterwards.
		if (VC_SkillItem.Next(skill!, Level) is not { } next)
			return;
		Skills.UpgradeSkill(skill!.SkillId);
		Events.SkillUpgraded(next.GemCost > 0 ? next.GemCost : next.CoinCost, isDiamonds: next.GemCost > 0);
		CloseWindow();
	}

	void Select()
	{
		if (skill == null)
			return;
		if (OwnedCount == 0)
		{
			SkillLook.Wobble(selectButton.Node);
			return;
		}
		// Remembers that this window opened the input block, so that OnClose removes it even if
		// the tutorial flag has been cleared by then.
		isBlocking = SkillView.s_isGuiding;
		if (isBlocking)
			ViewManager.Instance.OpenWindow(WindowID.Win_EmptyBlock);
		// The same button takes out a skill that is in use and equips one that isn't. Only
		// equipping informs the callback, with success or failure. The window closes later, when
		// MsgChangeSkillGroove arrives.
		if (Skills.OnGroove(skill.SkillId, type) is not SkillManager.grooveNoSkill and var pos)
			Skills.RemoveSkillFromGroove(pos, type);
		else
			selectAction?.Invoke(skill, Skills.AddSkill2Groove(skill.SkillId, type) ? SkillOperate.AddSkillSuccessed : SkillOperate.AddSkillFailed);
	}

	void Buy()
	{
		if (skill == null)
			return;
		if (Skills.CanBuyItem(skill.SkillId))
			StoreManager.Instance.BuyItem(skill, 1);
		else
			ShowMissingCurrency(skill.SkillData.PriceDiamond != 0);
	}

	// Answers

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpAcquireSkills:
				HandleAcquireSkills((AcquireSkillsMsg)message);
				break;
			case OPCODE_GAME.MsgChangeSkillGroove:
				CloseWindow();
				break;
			// Ignores change messages whose list of properties is missing or empty.
			case OPCODE_GAME.MsgMyPlayerDateChanged when message is ClientInnerMsg change
				&& change.Get<List<PLAYER_DATA>>("propties") is { Count: > 0 }:
				PopUp(skill, type, selectAction);
				break;
		}
	}

	public void HandleAcquireSkills(AcquireSkillsMsg msg)
	{
		// Drops skills that GetServerSkill doesn't know. The amount shown for each gift is the
		// bundle size of the skill in this window, or 1 if there is none.
		var gifts = msg.SkillInfos.Where(static i => Skills.GetServerSkill(i.SkillId) != null)
			.Select(i => new VC_GiftItem(ECSIndexHelper.Instance.GetGlobalIdBySecondId(ECSIndexes.Types.IndexType.Skill, i.SkillId),
				skill?.SkillData.Bundle ?? 1)).ToList();
		if (gifts.Count == 0)
			return;
		// Refreshes the window first, so that the new count and buttons are in place behind the
		// rewards.
		PopUp(skill, type, selectAction);
		ReceiveRewardHandler.Show(gifts);
	}

	public override void OnClose()
	{
		base.OnClose();
		particle.Live()?.Destroy();
		if (isBlocking)
			ViewManager.Instance.CloseWindow(WindowID.Win_EmptyBlock);
	}

	// Tutorial

	IEnumerator StartEquipSkillGuide()
	{
		// Both buttons stay disabled until the animation ends, so the player can't act before the
		// finger points at the right one.
		upButton.Interactable = selectButton.Interactable = false;
		yield return null;
		while (IsPopOutAnimation)
			yield return null;
		upButton.Interactable = selectButton.Interactable = true;
		Tutorial.PointAndBlock(selectButton.Node, static () => SkillView.s_isGuiding = false, direction: FingerGuide.MyDirection.down);
		// Keeps later PopUp calls from starting this guide again.
		guideWindowOpened = true;
	}

	void PointAtUpgrade()
	{
		// The effect is kept in a field so that OnClose can destroy it.
		particle = Effects.OnWidget(EffectID.ContactPoint2, upButton.Node, scale: 5);
		WindowStartCourtine(StartTaskGuide());
	}

	IEnumerator StartTaskGuide()
	{
		yield return null;
		while (IsPopOutAnimation)
			yield return null;
		Tutorial.Hint(upButton.Node);
	}
}
