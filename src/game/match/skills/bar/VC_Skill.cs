using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The buttons for the skills that the player has equipped for their current role. The player can use two skills per round, before the
/// shot.
/// </summary>
public sealed class VC_Skill : ViewComponetBase
{
	const float DefaultDelay = 0.1f, WarningTime = 2, WarningRise = 90, BlockTime = 0.2f;

	/// <summary>The level of the last skill that the player used, counted from 0.</summary>
	static int lastLevelIndex;

	readonly Dictionary<uint, VC_SkillButton> skillBtnDic = [];
	readonly List<VC_SkillButton> allSkillGo = [];
	Node? warning, block;
	Tween? coinTweener;
	Timer? showTimer;
	bool testSkill;
	int useSkillTime;

	/// <summary>
	/// How far the skill buttons are moved away from the right edge of the screen while the player is the keeper, in canvas units. This leaves
	/// space for the right sidestep button, which is currently always hidden.
	/// </summary>
	public float KeeperShift { get; set; } = -216;

	public override bool NeedInitial => !Game.Instance.IsBeginner;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		useSkillTime = 0;
		Actived = Game.Instance.IsInviteFight_CanUseSkill
			&& Game.Instance.GameType is GAME_TYPE.GAME_QUICK_START or GAME_TYPE.GAME_SINGLE_PLAY or GAME_TYPE.GAME_PVE;
		warning = Node.Parent?.FindChildRecursive("SkillCoinNotEnoughImage");
		block = Node.Parent?.FindChildRecursive("Block");
		ShowWarning(false);
		SetInputBlocked(false);
		testSkill = DeveloperTools.TestsSkills;
		if (Node.Child("SkillLevel")?.Get<Dropdown>() is { } levels)
			levels.Value = lastLevelIndex;

		if (myPlayer is { IsShooter: false })
		{
			LoadSkills();
			return;
		}
		// For the shooter, the skill buttons appear after the camera has moved to its position.
		var wasActive = Actived;
		Actived = false;
		var delay = Game.Instance.GameType == GAME_TYPE.GAME_PVE ? DefaultDelay
			: CameraManager.Instance?.ShootCamera?.Get<Animator>()?.GetClip("ShootCameraFadeIn")?.Length ?? DefaultDelay;
		showTimer = RegisterTimer(delay, () =>
		{
			Actived = wasActive;
			LoadSkills();
		});
	}

	public void LoadSkills()
	{
		skillBtnDic.Clear();
		var isShooting = myPlayer is { IsShooting: true };
		var total = isShooting ? SkillManager.Instance.GetEquipedShootSkillCount() : SkillManager.Instance.GetEquipedKeepSkillCount();
		if (total == 0 || !DebugViewManagaer.Instance.ShowSkill)
		{
			SetInputBlocked(false);
			return;
		}
		var (index, pos) = (0, 0);
		foreach (var groove in SkillManager.Instance.GetGrooves())
		{
			if (groove is { GrooveState: GrooveState.Opened }
				&& (isShooting ? groove.ShootSkillId : groove.KeepSkillId) is not 0 and var id)
				SetSkill((int)id, pos, index++, total);
			pos++;
		}
	}

	/// <param name="index">The position of the button among the visible skill buttons</param>
	public void SetSkill(int id, int groovePos, int index, int totalCount)
	{
		if (SkillManager.Instance.GetSkillById(id) is not { } skill || skill.IsItemSKill && !testSkill)
			return;
		if (Node.FindChildRecursive(totalCount switch { 1 => "OneSkillRoot", 2 => "TwoSkillRoot", _ => "ThreeSkillRoot" })
			is not { } buttonRoot)
			return;
		buttonRoot.Rect!.AnchoredPosition = new(myPlayer is { IsShooting: true } ? 0 : KeeperShift, 0);
		if (Assets.Spawn("UIPrefab/ViewComponet/VC_SkillButton", buttonRoot.Children.ElementAtOrDefault(index)) is not { } buttonNode)
			return;
		buttonNode.Active = true;
		var button = buttonNode.GetOrAdd<VC_SkillButton>();
		allSkillGo.Add(button);
		skillBtnDic[(uint)id] = button;
		button.SetParams((uint)id, groovePos, RequestSkill, false, ShowPriceWarning);
		// When a disputed shot is taken again, the skills that the player has already used for it are still active. Disable their buttons,
		// because the player can't use the same skill twice.
		if (SkillManager.Instance.IsActive(id, SkillUser.MyPlayer))
			button.SetUsable(false);
	}

	/// <returns>Whether the request was sent</returns>
	bool RequestSkill(uint skill, int groovePos)
	{
		if (!SkillManager.Instance.SendUseSkillMsg(groovePos))
			return false;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgRequestUseSkill).Put("skill_id", skill));
		if (++useSkillTime == SkillManager.MaxUsesPerRound)
			foreach (var button in allSkillGo)
				button.SetUsable(false);
		Events.SkillUsed(SkillManager.Instance.GetSkillById((int)skill)?.SkillName ?? "");
		return true;
	}

	/// <summary>Shows a hint above a skill button if the player can't afford the skill.</summary>
	/// <param name="missingCurrency">The missing currency: 1 for diamonds, 2 for coins</param>
	void ShowPriceWarning(int missingCurrency, Vector3 position)
	{
		if (warning?.Rect is not { } rect || warning.Get<CanvasGroup>() is not { } group)
			return;
		warning.GetBelow<Text>()!.Value = TextManager.Instance[missingCurrency == 2 ? Texts.NotEnoughCoinsForSkill : Texts.NotEnoughDiamonds];
		coinTweener?.Kill();
		Tween.KillAll(warning);
		ShowWarning(true);
		group.Alpha = 1;
		warning.Position = position;
		// If the skill button is near the edge of the screen, move its warning inwards, so that the whole text is visible.
		var maxX = (warning.Parent!.Rect!.Width - rect.Width) / 2;
		rect.AnchoredPosition = new(Math.Clamp(rect.AnchoredPosition.X, -maxX, maxX), rect.AnchoredPosition.Y + WarningRise);
		Tween.MoveAnchored(warning, rect.AnchoredPosition + new Vector2(0, WarningRise), WarningTime);
		coinTweener = Tween.Fade(group, 0, WarningTime).OnDone(() => ShowWarning(false));
	}

	void ShowWarning(bool shown)
	{
		if (warning != null)
			warning.Active = shown;
	}

	void SetInputBlocked(bool blocked)
	{
		if (block?.Get<Graphic>() is { } graphic)
			graphic.RaycastTarget = blocked;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpUseSkill when !Constants.LocalTest && message is UseSkillMsg use && use.PlayerId == (int)DataCenter.Instance.MyId:
				if (skillBtnDic.GetValueOrDefault((uint)use.SkillId) is not { } button)
					break;
				button.UseSkill();
				lastLevelIndex = use.SkillLevel - 1;
				break;
			case OPCODE_GAME.MsgReviseSkillInfo:
				foreach (var skillButton in allSkillGo)
					skillButton.ShowOwned();
				break;
			// A timed career task has several balls. The player can use skills before each one, and even during the run-up.
			case OPCODE_GAME.MsgPveLevelReset when useSkillTime < SkillManager.MaxUsesPerRound:
				Actived = true;
				break;
			case OPCODE_GAME.MsgShooterStartRun when PVEServer.Instance.IsMultiBallMode():
				break;
			case OPCODE_GAME.MsgShooterStartRun or OPCODE_GAME.MsgBallShooted:
				VC_SkillButton.EndGuide();
				Actived = false;
				if (message.OpCode() == OPCODE_GAME.MsgShooterStartRun && myPlayer is { IsShooter: false })
				{
					SetInputBlocked(true);
					RegisterTimer(BlockTime, () => SetInputBlocked(false));
				}
				break;
		}
	}

	public override void OnClose()
	{
		base.OnClose();
		showTimer?.Cancel();
		foreach (var button in allSkillGo)
			if (!button.Gone)
				button.Node.Destroy();
		allSkillGo.Clear();
		skillBtnDic.Clear();
		ShowWarning(false);
		useSkillTime = 0;
	}
}
