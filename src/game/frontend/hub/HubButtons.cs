/*
 * Opens the wardrobe, skill and store views and keeps the badges on their buttons current. OnOpen
 * computes the badges once, and ReciveMessage recomputes those that a message may have changed.
 * The skill and store click handlers record the first visit in Archive, where the badge methods
 * look it up. The wardrobe's first time is recorded by UpdateEquipTip itself, as soon as it has
 * read it.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The hub's buttons for the wardrobe, the skills and the store, with their badges.</summary>
public sealed class HubButtons : HubPart
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		OnClick("PowerButton", OnSkillButtonClick);
		OnClick("VC_StoreButton", OnStoreButtonClick);
		RefreshEquipButton();
		SkillTip();
		UpdateEquipTip();
		RefreshStoreBadge();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgRedTipUpdate: UpdateEquipTip(); break;
			case OPCODE_GAME.MsgSkillInited or OPCODE_GAME.MsgReturnMain: SkillTip(); break;
			case OPCODE_GAME.OpLoadstadiums:
				// Read this before RefreshEquipButton changes it. A button that was already
				// visible keeps its badge, because UpdateEquipTip uses up the first-time mark when
				// it runs.
				var wasUnlocked = Node.FindChildRecursive("EquipButton") is { Active: true };
				RefreshEquipButton();
				if (!wasUnlocked)
					UpdateEquipTip();
				SkillTip();
				break;
			case OPCODE_GAME.OpLoadIapCyclePackRecord: RefreshStoreBadge(); break;
		}
	}

	void RefreshEquipButton()
	{
		var isUnlocked = DataCenter.Instance.UnlockedMaxStaNum > 1;
		this.SetShown("EquipButton", isUnlocked);
		if (isUnlocked)
			OnClick("EquipButton", OnEquipButtonClick);
	}

	internal static void OnEquipButtonClick()
	{
		if (!EquipManager.Instance.Inited)
			return;
		if (Assets.Exists("UIPrefab/Views/" + ViewID.PlayerShowView))
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgOpenEquipView));
		ViewManager.Instance.SwitchView(ViewID.PlayerShowView);
	}

	internal static void OnSkillButtonClick()
	{
		Archive.SetFirstOpenSkill();
		ViewManager.Instance.SwitchView(ViewID.SkillView);
	}

	void OnStoreButtonClick()
	{
		Archive.SetFirstOpenStore();
		// If RedTipChest is 1 or more, open the store at its chest part and hide the badge right
		// away instead of waiting for RefreshStoreBadge.
		if (ChestManager.Instance.RedTipChest < 1)
		{
			ViewManager.Instance.SwitchView(ViewID.NewStoreView);
			return;
		}
		this.SetShown("StoreRedTipImage", false);
		ViewManager.Instance.SwitchView(ViewID.NewStoreView, StorePart.ChestStore);
	}

	void UpdateEquipTip()
	{
		var tips = Tips.Instance;
		var isUnlocked = DataCenter.Instance.UnlockedMaxStaNum > 1;
		var isFirstTime = isUnlocked && Archive.GetFirstOpenEquip();
		if (isFirstTime)
			Archive.SetFirstOpenEquip();
		// Because && binds tighter than ||, isUnlocked restricts only HaveNewEquip here. The
		// checks after it count at any stadium number.
		if (Node.FindChildRecursive("EquipButton")?.FindChildRecursive("RedTipImage") is { } badge)
			badge.Active = isFirstTime || tips.HaveNewEquip() && isUnlocked
				|| tips.HaveNewCompCostume() || tips.HaveNewJersey() || tips.HaveNewBA() || tips.NumberHasNew();
	}

	void SkillTip()
	{
		// The grooves can't be judged before the skills are initialized. MsgSkillInited runs this
		// method again.
		if (!SkillManager.Instance.inited)
			return;
		if (!Archive.GetFirstOpenSkill())
			Tips.Instance.CheckStadiumChange();
		var hasNews = Archive.GetFirstOpenSkill() || Tips.Instance.HaveNewSkill();
		this.SetShown("NewSkillImage", hasNews);
		// One empty slot is enough: an opened groove with KeepSkillId 0 and ShootSkillId 7 shows
		// the image. Grooves in any other state don't count.
		this.SetShown("SkillTipImage", SkillManager.Instance.GetGrooves()
			.Any(static g => g is { GrooveState: GrooveState.Opened } and ({ KeepSkillId: 0 } or { ShootSkillId: 0 })));
	}

	void RefreshStoreBadge()
	{
		var store = StoreManager.Instance;
		var hasNews = Archive.GetFirstOpenStore() || store.HaveRecharge && store.CanTakeNoAdsCard;
		this.SetShown("NewStoreImage", hasNews);
		// Don't count packs as free if the player has to watch a video for them.
		var freePacks = (IapPackManager.Instance.NotBuyFreePack(true) ? 1 : 0) + (IapPackManager.Instance.NotBuyFreePack(false) ? 1 : 0);
		// The sum is 0, 1 or 2. The text is written even for 0, but StoreRedTipImage is hidden
		// then.
		this.ReplaceText("ChestCountText", freePacks.ToString(CultureInfo.InvariantCulture));
		this.SetShown("StoreRedTipImage", freePacks > 0);
	}
}
