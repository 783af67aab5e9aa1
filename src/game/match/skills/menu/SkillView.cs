using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The page with the player's skills, with one tab for shooting and one for keeping. Each tab has three slots for the skills that the
/// player takes into a match. The page updates when the server answers a request.
/// </summary>
public sealed partial class SkillView : ViewComponetBase
{
	public enum PanelType
	{
		Shooting = 0,
		Keeping = 1,
	}

	/// <summary>How long a hint is visible before it fades out, in seconds.</summary>
	const float tipHideTime = 3;

	/// <summary>How long a hint takes to fade out, in seconds.</summary>
	const float tipFadeTime = 0.5f;

	/// <summary>When the player has to choose which skill to replace, the skills in the slots shake at this interval, in seconds.</summary>
	const float ShakeInterval = 1.5f;

	readonly List<VC_SkillItem> items = [];

	/// <summary>The IDs of all skills on the tabs that the player has opened.</summary>
	readonly HashSet<uint> seenSkills = [];

	readonly Node[] grooves = new Node[3];
	PanelType type = PanelType.Shooting;
	TabPageController _pageController = null!;
	Node contentRT = null!, adsItem = null!;
	CanvasGroup errorTipGroup = null!;
	Timer? tipTimer;
	bool inited;

	/// <summary>
	/// The ID of a skill that waits for a slot. All slots are full, so the player has to choose which skill to replace. 0 for none.
	/// </summary>
	uint skillWaitingForSlot;

	/// <summary>Called by a skill's window after the skill was put into a slot, or if all slots were full.</summary>
	public Action<Zt4Proto.Skill, SkillOperate> PopAction { get; set; }

	public SkillView() => PopAction = OnSelected;

	GrooveType SlotType => type == PanelType.Keeping ? GrooveType.KeepGroove : GrooveType.ShootGroove;

	IEnumerable<VC_SkillItem> VisibleItems => items.Where(static i => i.Node.Active);

	void Init()
	{
		if (inited)
			return;
		inited = true;
		_pageController = TabPageController.Init(Node);
		_pageController.FillTabButtons(["UI/Abilities/tab_block_Attack", "UI/Abilities/tab_block_Defense"],
			[TextManager.Instance[Texts.ShootingSkillsTab], TextManager.Instance[Texts.KeepingSkillsTab]],
			[() => SwitchShooting(false), () => SwitchKeep(false)]);
		_pageController.SetCaption(TextManager.Instance[Texts.Skills]);
		adsItem = Node.Child("SkillAdsItem")!;
		adsItem.ToFront();
		adsItem.Active = false;
		contentRT = Node.FindChildRecursive("Content")!;
		errorTipGroup = Node.Child("ErrorTipImage")!.Get<CanvasGroup>()!;
		errorTipGroup.Node.ToFront();
		errorTipGroup.Node.Active = false;
		for (var i = 0; i < grooves.Length; i++)
			grooves[i] = Node.FindChildRecursive("SkillGrooveBG")!.FindChildRecursive($"GroovePos{i + 1}")!;
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Init();
		EventLog.LogEvent("powerups_click");
		if (AdsManager.Instance.GetAdsRemainCount(AdsManager.SkillAdsId) > 0 && AdsManager.Instance.NextSkillTime < TimeHelper.utcNow)
			Events.VideoOffered(VideoPlacement.Skill);
		SkillTip();
		SwitchShooting(true);
		StartGuide();
	}

	public override void OnBack(object?[] paras) => Build();

	public override void OnClose()
	{
		base.OnClose();
		EndGuide();
		Tips.Instance.LookedSkills(seenSkills);
		// Return the list entries and the contents of the slots to the pool, so that they can be reused when the page opens again.
		ClearGrooves();
		foreach (var item in items)
			ZT4.ObjectPool.Instance.Release(PoolType.SkillItem, item.Node);
		items.Clear();
	}

	// Content

	public void SwitchShooting(bool force) => Switch(PanelType.Shooting, force);

	public void SwitchKeep(bool force)
	{
		if (Switch(PanelType.Keeping, force) && s_isGuiding)
			ViewStartCourtine(KeepGuide());
	}

	bool Switch(PanelType newType, bool force)
	{
		if (type == newType && !force)
			return false;
		type = newType;
		Build();
		return true;
	}

	void Build()
	{
		var skills = type == PanelType.Keeping ? SkillManager.Instance.GetKeepSkills() : SkillManager.Instance.GetShootSkills();
		for (var i = 0; i < skills.Count; i++)
		{
			if (i == items.Count)
				items.Add(TakeFromPool<VC_SkillItem>(PoolType.SkillItem, contentRT));
			items[i].Node.Active = true;
			items[i].SetParams(skills[i], OnSkillItemPoint, SlotType, false);
			seenSkills.Add(skills[i].SkillId);
		}
		for (var i = skills.Count; i < items.Count; i++)
			items[i].Node.Active = false;

		ClearGrooves();
		for (uint pos = 0; pos < grooves.Length; pos++)
			FillGroove(pos);
		ShowAdsItem();
	}

	static T TakeFromPool<T>(PoolType kind, Node parent) where T : Component, new()
	{
		var node = ZT4.ObjectPool.Instance.Get(kind)!;
		node.SetParent(parent, keepWorldPose: false);
		node.LocalScale = System.Numerics.Vector3.One;
		node.ResetZ();
		node.Active = true;
		return node.GetOrAdd<T>();
	}

	void FillGroove(uint pos)
	{
		var groove = SkillManager.Instance.GetGrooves()[pos];
		if (groove is not { GrooveState: GrooveState.Opened })
			TakeFromPool<VC_NotUnlockGroove>(PoolType.NotUnlockGroove, grooves[pos]).SetParams(pos, this);
		else if ((type == PanelType.Keeping ? groove.KeepSkillId : groove.ShootSkillId) is not 0 and var skill)
			TakeFromPool<VC_SkillGroove>(PoolType.SkillGroove, grooves[pos]).SetParams(skill, pos, SlotType);
		else
			TakeFromPool<VC_NoSkillGroove>(PoolType.NoSkillGroove, grooves[pos]).SetParam(pos, this);
	}

	public void ClearGrooves()
	{
		skillWaitingForSlot = 0;
		foreach (var groove in grooves)
			ClearGroove(groove);
	}

	static void ClearGroove(Node groove)
	{
		foreach (var cell in groove.Children.ToArray())
		{
			var pool = cell.Get<VC_SkillGroove>() != null ? PoolType.SkillGroove
				: cell.Get<VC_NoSkillGroove>() != null ? PoolType.NoSkillGroove
				: PoolType.NotUnlockGroove;
			ZT4.ObjectPool.Instance.Release(pool, cell);
		}
	}

	void UpdateGroove(uint pos)
	{
		ClearGroove(grooves[pos]);
		FillGroove(pos);
	}

	/// <summary>Gives an empty slot the colour of the current tab.</summary>
	public void ColourSlot(Image? background)
	{
		if (background != null)
			background.Sprite = ResourceManager.Instance.Load<Sprite>(type == PanelType.Keeping
				? "UI/Abilities/Prop_block_CarryDefense"
				: "UI/Abilities/Prop_block_CarryAttack");
	}

	public void ShowAdsItem() => adsItem.Active = true;

	/// <summary>Marks the tabs that have a free slot or a new skill.</summary>
	public void SkillTip()
	{
		var newSkillTabs = Tips.Instance.HaveNewSkillT();
		var openGrooves = SkillManager.Instance.GetGrooves().Where(static g => g is { GrooveState: GrooveState.Opened }).ToArray();
		_pageController.GetRedDot(0).Active = newSkillTabs is 1 or 3 || openGrooves.Any(static g => g!.ShootSkillId == 0);
		_pageController.GetRedDot(1).Active = newSkillTabs is 2 or 3 || openGrooves.Any(static g => g!.KeepSkillId == 0);
	}

	public void ErrorTip(string desc)
	{
		tipTimer?.Cancel();
		Tween.KillAll(errorTipGroup.Node);
		this.SetText("ErrorTipText", desc);
		errorTipGroup.Node.Active = true;
		errorTipGroup.Alpha = 1;
		tipTimer = RegisterTimer(tipHideTime, () => Tween.Fade(errorTipGroup, 0, tipFadeTime).OnDone(() => errorTipGroup.Node.Active = false));
	}

	// Input

	public void OnSkillItemPoint(Zt4Proto.Skill skill)
	{
		skillWaitingForSlot = 0;
		SkillPopUpMenu.Open(skill, SlotType, PopAction);
	}

	void OnSelected(Zt4Proto.Skill skill, SkillOperate result)
	{
		if (result == SkillOperate.AddSkillSuccessed)
		{
			FindItem(skill.SkillId)?.PlayShakeAnim();
			return;
		}
		ViewManager.Instance.CloseWindow(WindowID.Win_SkillPopup);
		ErrorTip(TextManager.Instance[Texts.SkillSlotsFull]);
		skillWaitingForSlot = skill.SkillId;
		ViewStartCourtine(ShakeFilledSlots());
	}

	IEnumerator ShakeFilledSlots()
	{
		for (var skill = skillWaitingForSlot; skill != 0 && skill == skillWaitingForSlot;)
		{
			foreach (var groove in grooves)
				groove.GetBelow<VC_SkillGroove>()?.ShakeIcon();
			yield return Wait.Seconds(ShakeInterval);
		}
	}

	/// <summary>If a skill is waiting for a slot, puts it into this one.</summary>
	/// <returns>Whether a skill was waiting</returns>
	public bool UseSlot(uint groovePos)
	{
		if (skillWaitingForSlot == 0)
			return false;
		SkillManager.Instance.PutSkill(skillWaitingForSlot, groovePos, SlotType);
		skillWaitingForSlot = 0;
		return true;
	}

	VC_SkillItem? FindItem(uint skill) => VisibleItems.FirstOrDefault(i => i.GetSkillId() == skill);

	public void OnClickNoSkillGroove()
	{
		ErrorTip(TextManager.Instance[Texts.ChooseSkillForSlot]);
		foreach (var item in VisibleItems)
			if (SkillManager.Instance.GetSkillInfo(item.GetSkillId()) is { OwnedCount: > 0 })
				item.PlayShakeAnim();
	}

	public override void OnStateChanged() => adsItem.Get<SkillAdsItem>()?.Refresh();

	// Answers from the server

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgUpgradeSkill:
				HandleUpgradeSkillMsg(((ClientInnerMsg)message).Get<UpgradeSkillMsg>("params")!);
				break;
			case OPCODE_GAME.MsgChangeSkillGroove when message is ClientInnerMsg change:
				HandleChangeGrooveMsg(change.Get<ChangeSkillGrooveMsg>("params"), change.Get<uint>("skillId"));
				SkillTip();
				break;
			case OPCODE_GAME.MsgReviseSkillInfo:
				Build();
				break;
			case OPCODE_GAME.MsgUnlockGroove:
				UpdateGroove(((ClientInnerMsg)message).Get<UnlockGrooveMsg>("params")!.GroovePos);
				break;
			case OPCODE_GAME.MsgSkillTipChanged:
				SkillTip();
				break;
			case OPCODE_GAME.OpAdsReward when message is AdsReward { AdsId: AdsManager.SkillAdsId } reward:
				// The server may have refused the reward for a video. Show how many videos are really left.
				adsItem.Active = false;
				Build();
				if (!AdsUtility.GrantedReward(reward))
				{
					ViewManager.Instance.CloseCircleLoadingWindow();
					break;
				}
				ReceiveRewardHandler.Show(VC_GiftItem.Of(reward), closeOther: true);
				break;
			case OPCODE_GAME.OpCheckAdsReset when message is AdsResetTime { AdsId: AdsManager.SkillAdsId }:
				// New videos are available.
				adsItem.Active = false;
				ShowAdsItem();
				break;
		}
	}

	public void HandleUpgradeSkillMsg(UpgradeSkillMsg msg)
	{
		if (FindItem(msg.SkillId) is not { } cell)
			return;
		cell.Refresh();
		cell.Upgrade();
		if (Archive.GetGuidLevel() == GuidLevel.TaskGet)
			ViewStartCourtine(LeaveGuide());
	}

	public void HandleChangeGrooveMsg(ChangeSkillGrooveMsg? msg, uint skillId)
	{
		// Update all skills in the list, because the new skill may have replaced another one.
		foreach (var item in VisibleItems)
			item.Refresh();
		var cell = FindItem(skillId);
		cell?.PlayShakeAnim();
		if (msg == null)
			return;
		if (msg is { ChangeType: ChangeGrooveType.AddSkill, SkillId: not 0 } && s_isGuiding)
			ContinueAfterChoice();
		UpdateGroove(msg.GroovePos);
		if (cell != null)
			grooves[msg.GroovePos].GetBelow<VC_SkillGroove>()?.FlyFrom(cell.Node.Position);
	}
}
