/*
 * Shows a card for each reward, with a title and sound that depend on the occasion. Open passes
 * the rewards, callback and VIP level by position, and OnOpen reads them in the same order. Both
 * the OK button and the Back key lead to Confirm, which hands the callback to
 * OpenChestShow.OfferToWear. OnClose doesn't run it, but tells other windows that the rewards have
 * been shown.
 */
using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists the rewards that the player has received.</summary>
public sealed class Win_RecieveGifts : UIWindowBase
{
	Action? onConfirmed;
	VC_GiftItem[] gifts = [];

	/// <summary>The Back key works like the OK button. Otherwise, the window would close without running its callback.</summary>
	public override void OnBackKey() => Confirm();

	public static void Open(IEnumerable<VC_GiftItem> gifts, Action? onConfirmed = null, int vipLevel = 0, bool closeOther = false) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_RecieveGifts, [gifts, onConfirmed, vipLevel], closeOther);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewManager.Instance.CloseCircleLoadingWindow();
		onConfirmed = paras.Get<Action>(1);
		var levelWon = Game.Instance.GameType == GAME_TYPE.GAME_PVE;
		SoundsManger.Instance.Play(levelWon ? SoundID.PrizeGet : SoundID.Unlockability);
		var vipLevel = paras.Get<int>(2);
		// A VIP level above 0 takes priority over a won level in the title, but doesn't affect the
		// sound.
		this.SetText("TitleText",
			TextManager.Instance[vipLevel > 0 ? "TXT_VipLevelUp" : levelWon ? "TXT_PVE_Challenge_Success" : Texts.GetYourReward]);
		this.SetText("VipLevelText", vipLevel.ToString(CultureInfo.InvariantCulture), show: vipLevel > 0);
		gifts = [.. paras.Get<IEnumerable<VC_GiftItem>>(0) ?? []];
		WindowStartCourtine(GiftCards.Show(Node, [.. gifts]));
		this.SetButton("OKButton", TextManager.Instance[Texts.Ok], Confirm);
	}

	void Confirm()
	{
		CloseWindow();
		OpenChestShow.OfferToWear(gifts, onConfirmed);
	}

	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() is GuidLevel.RecieveCartasSkill or GuidLevel.SelectSkill)
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgResieveCartasSkill));
		// Win_Cartas waits for this message to close itself after its gifts were collected.
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayCloseAni));
	}
}
