using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists what the player got. Takes the gifts, what OK does and what closing does.</summary>
public sealed class Win_RecieveGifts : UIWindowBase
{
	/// <summary>The next one tells of a new level among the regular customers.</summary>
	public static bool showVip { get; set; }

	/// <summary>The next one stands at the left, beside the player.</summary>
	public static bool setleftPos { get; set; }

	Action? confirm, back;

	/// <summary>What OK leads to must not be left out.</summary>
	public override bool EscKeyBack => confirm == null;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ViewManager.Instance.CloseCircleLoadingWindow();
		(confirm, back) = (paras.Get<Action>(1), paras.Get<Action>(2));
		SoundsManger.Instance.Play(Game.Instance.GameType == GAME_TYPE.GAME_PVE ? SoundID.PrizeGet : SoundID.Unlockability);
		if (setleftPos && Node.Find("BG") is { } ground && Node.Find("LeftPos") is { } left)
			ground.Position = left.Position;
		setleftPos = false;
		this.SetText("TitleText", TextManager.Instance[showVip ? "TXT_VipLevelUp" : "TXT_00528"]);
		this.SetText("VipLevelText", DataCenter.Instance.CurrVipLevel.ToString(), show: showVip);
		WindowStartCourtine(GiftCards.Show(Node, [.. paras.Get<IEnumerable<VC_GiftItem>>(0) ?? []]));
		this.SetButton("OKButton", TextManager.Instance["TXT_00116"], () =>
		{
			CloseWindow();
			confirm?.Invoke();
		});
	}

	public override void OnClose()
	{
		base.OnClose();
		if (Archive.GetGuidLevel() is GuidLevel.RecieveCartasSkill or GuidLevel.SelectSkill)
			MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgResieveCartasSkill));
		back?.Invoke();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayCloseAni));
		showVip = false;
	}
}
