using System.Numerics;
using Engine;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Small rewards need no window: they fly from where the player has pressed to his purses, and nothing waits for them.</summary>
public static class RewardFlight
{
	const int MostSigns = 6;

	const float WordTime = 0.9f, WordRise = 60, KindGap = 0.25f, KindBelow = 66;

	const float SignSize = 78, SignGap = 0.06f, Fan = 60;

	/// <summary>Seconds until the first sign lands.</summary>
	public const float SignTime = 0.6f;

	/// <summary>The size to which a landing makes the purse's number jump, and seconds to settle.</summary>
	const float Jump = 1.25f, JumpTime = 0.15f;

	/// <summary>Where each kind is kept: in the hub, and at the head of the pages.</summary>
	static readonly Dictionary<IndexType, string[]> purses = new()
	{
		[IndexType.Coin] = ["CoinImage", "Coins"],
		[IndexType.Diamond] = ["DiamondImage", "Diamonds"],
		[IndexType.Energy] = ["EntranceFee"],
		[IndexType.AdTicket] = ["AdTicket"],
		[IndexType.Skill] = ["PowerButton"],
	};

	/// <summary>Shows what the player got, small things in flight and all else in a window, and goes on.</summary>
	/// <param name="closeOther">all open windows have done their work</param>
	/// <param name="seen">he has just looked at it, card by card: a window would show him the same again. Chests open by themselves.</param>
	public static void Tell(List<VC_GiftItem> gifts, Action? then = null, bool closeOther = false, bool seen = false)
	{
		if (seen)
			gifts = gifts.FindAll(static g => KindOf(g) is not (IndexType.ChestDrop or IndexType.SkillPack));
		if (!gifts.TrueForAll(seen ? static g => KindOf(g) != IndexType.Costume : IsSmall))
		{
			Win_RecieveGifts.Open(gifts, then, closeOther: closeOther);
			return;
		}
		if (closeOther)
			ViewManager.Instance.CloseAllWindow();
		ViewManager.Instance.CloseCircleLoadingWindow();
		SoundsManger.Instance.Play(SoundID.Unlockability);
		var from = Canvas.Main!.ScreenToWorld(Pointer.Position);
		for (var i = 0; i < gifts.Count; i++)
			Fly(gifts[i], from, i);
		OpenChestShow.OfferToWear(gifts, then);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayCloseAni));
	}

	static IndexType KindOf(VC_GiftItem gift) => ECSIndexHelper.Instance.GetSecondIndexInfo((uint)gift.id)?.IndexType ?? default;

	static bool IsSmall(VC_GiftItem gift) => gift.number > 0 && KindOf(gift) is IndexType.Coin or IndexType.Diamond or IndexType.Energy or IndexType.AdTicket or IndexType.LotteryChip;

	/// <param name="place">things of several kinds come one after the other, each below the last</param>
	static void Fly(VC_GiftItem gift, Vector3 from, int place)
	{
		var start = from - new Vector3(0, place * KindBelow / Canvas.UnitsPerWorld, 0);
		var delay = place * KindGap;
		var picture = ResourceManager.Instance.Load<Sprite>(GiftLook.Of((uint)gift.id, gift.number).Picture);
		var purse = PurseOf(KindOf(gift));
		ShowWord(gift.number > 0 ? $"+{GetValueHelper.Instance.GetValue(gift.number)}" : "", purse == null ? picture : null, start, delay);
		if (purse == null)
			return;
		var signs = Math.Clamp(gift.number, 1, MostSigns);
		for (var i = 0; i < signs; i++)
			FlySign(picture, start, purse, signs == 1 ? 0 : Fan * (2f * i / (signs - 1) - 1), delay + i * SignGap);
	}

	/// <summary>The one that is seen: in the top window, else in the page below it.</summary>
	static Node? PurseOf(IndexType kind)
	{
		foreach (var place in (ReadOnlySpan<Node?>)[ViewManager.Instance.GetTopWindow()?.Node, ViewManager.Instance.GetCurrentView])
			foreach (var name in purses.GetValueOrDefault(kind) ?? [])
				if (place?.Tree().FirstOrDefault(n => n.Name == name && n.ActiveInTree) is { } purse)
					return purse;
		return null;
	}

	/// <param name="picture">says what it is, where nothing flies</param>
	static void ShowWord(string text, Sprite? picture, Vector3 at, float delay)
	{
		var node = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/RewardWord")!.Copy(ViewManager.Instance.MainCanvas);
		node.ToFront();
		node.Position = at;
		node.Get<Text>()!.Value = text;
		var sign = node.Get<Image>("Sign")!;
		(sign.Sprite, sign.Node.Active) = (picture, picture != null);
		var group = node.GetOrAdd<CanvasGroup>();
		group.Alpha = 0;
		var rise = new Vector3(0, WordRise / Canvas.UnitsPerWorld, 0);
		Tween.Run(WordTime, way =>
		{
			group.Alpha = Math.Min(1, 4 * (1 - way));
			node.Position = at + rise * way;
		}, node).With(Ease.Linear).After(delay).OnDone(node.Destroy);
	}

	/// <param name="aside">how far it swings out on its way</param>
	static void FlySign(Sprite? picture, Vector3 from, Node purse, float aside, float delay)
	{
		var sign = Node.Create("Reward", ViewManager.Instance.MainCanvas);
		sign.MakeRect().Size = new(SignSize);
		sign.ToFront();
		sign.LocalScale = Vector3.Zero;
		var image = sign.Add<Image>();
		(image.Sprite, image.PreserveAspect) = (picture, true);
		var bow = new Vector3(aside / Canvas.UnitsPerWorld, 0, 0);
		Tween.Run(SignTime, time =>
		{
			var way = Tween.Bend(time, Ease.In);
			sign.LocalScale = new(Math.Min(1, 4 * time));
			if (!purse.Gone)
				sign.Position = Vector3.Lerp(from, purse.Position, way) + bow * MathF.Sin(way * MathF.PI);
		}, sign).With(Ease.Linear).After(delay).OnDone(() =>
		{
			sign.Destroy();
			if (purse.Live()?.GetBelow<Text>()?.Node is { } number)
				Tween.Value(Jump, 1, JumpTime, size => number.LocalScale = new(size), number);
		});
	}
}
