using System.Collections;
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lists what the player got. Takes the gifts, what OK does and what closing does.</summary>
public sealed class Win_RecieveGifts : UIWindowBase
{
	/// <summary>More than these stand in two rows, in smaller cards.</summary>
	const int OneRow = 6;

	const float SmallCards = 0.8f, Between = 0.06f, Spring = 0.35f;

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
		ShowGifts([.. paras.Get<IEnumerable<VC_GiftItem>>(0) ?? []]);
		this.SetButton("OKButton", TextManager.Instance["TXT_00116"], () =>
		{
			CloseWindow();
			confirm?.Invoke();
		});
	}

	void ShowGifts(VC_GiftItem[] gifts)
	{
		if (Node.Find("Content") is not { Children: [var pattern, ..] } list || list.Get<GridLayout>() is not { } grid)
			return;
		var rows = gifts.Length > OneRow ? 2 : 1;
		grid.Columns = Math.Max(1, (gifts.Length + rows - 1) / rows);
		if (rows > 1)
			list.LocalScale = new(SmallCards, SmallCards, 1);
		List<Node> cards = [];
		foreach (var gift in gifts)
		{
			var card = pattern.Copy(list);
			card.Active = true;
			card.Get<CartasGift>()?.SetCartasGiftInfo(gift);
			cards.Add(card);
		}
		pattern.Active = false;
		if (Node.Get<ScrollRect>("Scroll View") is { Node.Rect: { } view } scroll)
			scroll.Enabled = list.Rect!.Width * list.LocalScale.X > view.Width;
		WindowStartCourtine(DropIn(cards));
	}

	static IEnumerator DropIn(List<Node> cards)
	{
		foreach (var card in cards)
			card.LocalScale = Vector3.Zero;
		foreach (var card in cards)
		{
			Tween.Scale(card, Vector3.One, Spring).With(Ease.Spring);
			yield return Wait.Seconds(Between);
		}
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
