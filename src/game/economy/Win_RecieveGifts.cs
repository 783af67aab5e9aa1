/*
 * Shows the granted gifts as copies of a pattern cell and runs the caller's actions when the
 * player confirms or closes. Callers set showVip before opening, because OnOpen reads it for the
 * title and the level text.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists what the player got. Takes the gifts, what OK does and what closing does.</summary>
public sealed class Win_RecieveGifts : UIWindowBase
{
	/// <summary>The next one tells of a new level among the regular customers.</summary>
	public static bool showVip { get; set; }

	Action? back;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewManager.Instance.CloseCircleLoadingWindow();
		back = paras.Get<Action>(2);
		SoundsManger.Instance.Play(Game.Instance.GameType == GAME_TYPE.GAME_PVE ? SoundID.PrizeGet : SoundID.Unlockability);
		this.SetText("TitleText", TextManager.Instance[showVip ? "TXT_VipLevelUp" : "TXT_00528"]);
		this.SetText("VipLevelText", DataCenter.Instance.CurrVipLevel.ToString(), show: showVip);

		if (Node.Find("Content") is { Children: [var pattern, ..] } list && paras.Get<IEnumerable<VC_GiftItem>>(0) is { } gifts)
		{
			foreach (var gift in gifts)
			{
				var cell = pattern.Copy(list);
				cell.Active = true;
				cell.Get<CartasGift>()?.SetCartasGiftInfo(gift);
			}
			// The pattern is hidden only after copying, and each copy is activated explicitly. An
			// empty list of gifts therefore shows no cells.
			pattern.Active = false;
		}
		this.SetButton("OKButton", TextManager.Instance["TXT_00116"], () =>
		{
			// The window closes before the OK action runs, because that action may open the next
			// window, as ReceiveRewardHandler does for chests. Closing without OK skips this
			// action.
			CloseWindow();
			paras.Get<Action>(1)?.Invoke();
		});
	}

	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() is GuidLevel.RecieveCartasSkill or GuidLevel.SelectSkill)
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgResieveCartasSkill));
		back?.Invoke();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayCloseAni));
		// Resets the static flag, so that the next window gets the normal title unless a caller
		// sets it again.
		showVip = false;
	}
}
