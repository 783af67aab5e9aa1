using System.Numerics;
using Engine;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Shows coins, diamonds and similar rewards as icons that fly to the player's balance at the top of the screen.</summary>
public static class RewardFlight
{
	const int MaxIcons = 6;

	const float AmountTime = 0.9f, AmountRise = 60, TypeDelay = 0.25f, TypeOffset = 66;

	const float IconSize = 78, IconDelay = 0.06f, MaxSideOffset = 60;

	public const float FlightTime = 0.6f;

	const float PopScale = 1.25f, PopTime = 0.15f;

	/// <summary>
	/// The nodes to which the icons of rewards fly, by type of reward. If the first node isn't visible, the next one is used.
	/// </summary>
	static readonly Dictionary<IndexType, string[]> counters = new()
	{
		[IndexType.Coin] = ["CoinImage", "Coins"],
		[IndexType.Diamond] = ["DiamondImage", "Diamonds"],
		[IndexType.Energy] = ["EntranceFee"],
		[IndexType.AdTicket] = ["AdTicket"],
		[IndexType.Skill] = ["PowerButton"],
	};

	/// <summary>
	/// Shows new rewards to the player. If all of them are coins, diamonds, energy, ad tickets or chips for the lucky wheel, their icons
	/// fly to the player's balance. Otherwise, a window lists all rewards.
	/// </summary>
	/// <param name="alreadySeen">
	/// Whether another window has already listed these rewards. If so, they are only listed again if they contain a costume
	/// </param>
	public static void Show(List<VC_GiftItem> gifts, Action? then = null, bool closeOther = false, bool alreadySeen = false)
	{
		if (alreadySeen)
			gifts = gifts.FindAll(static g => KindOf(g) is not (IndexType.ChestDrop or IndexType.SkillPack));
		if (!gifts.TrueForAll(alreadySeen ? static g => KindOf(g) != IndexType.Costume : IsSmall))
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

	static bool IsSmall(VC_GiftItem gift) =>
		gift.number > 0 && KindOf(gift) is IndexType.Coin or IndexType.Diamond or IndexType.Energy or IndexType.AdTicket or IndexType.LotteryChip;

	static void Fly(VC_GiftItem gift, Vector3 from, int place)
	{
		var start = from - new Vector3(0, place * TypeOffset / Canvas.UnitsPerWorld, 0);
		var delay = place * TypeDelay;
		var picture = ResourceManager.Instance.Load<Sprite>(GiftLook.Of((uint)gift.id, gift.number).Picture);
		var counter = FindCounter(KindOf(gift));
		var amount = gift.number > 0 ? $"+{GetValueHelper.Instance.GetValue(gift.number)}" : "";
		ShowAmount(amount, counter == null ? picture : null, start, delay);
		if (counter == null)
			return;
		var signs = Math.Clamp(gift.number, 1, MaxIcons);
		for (var i = 0; i < signs; i++)
			FlyIcon(picture, start, counter, signs == 1 ? 0 : MaxSideOffset * (2f * i / (signs - 1) - 1), delay + i * IconDelay);
	}

	/// <summary>
	/// Returns the part of the screen to which a reward's icons fly, such as the player's coins at the top. Returns null if it isn't
	/// visible.
	/// </summary>
	static Node? FindCounter(IndexType kind)
	{
		foreach (var place in (ReadOnlySpan<Node?>)[ViewManager.Instance.GetTopWindow()?.Node, ViewManager.Instance.GetCurrentView])
			foreach (var name in counters.GetValueOrDefault(kind) ?? [])
				if (place?.Tree().FirstOrDefault(n => n.Name == name && n.ActiveInTree) is { } counter)
					return counter;
		return null;
	}

	static void ShowAmount(string text, Sprite? picture, Vector3 at, float delay)
	{
		var node = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/RewardWord")!.Copy(ViewManager.Instance.MainCanvas);
		node.ToFront();
		node.Position = at;
		node.Get<Text>()!.Value = text;
		var icon = node.Get<Image>("Sign")!;
		(icon.Sprite, icon.Node.Active) = (picture, picture != null);
		var group = node.GetOrAdd<CanvasGroup>();
		group.Alpha = 0;
		var rise = new Vector3(0, AmountRise / Canvas.UnitsPerWorld, 0);
		Tween.Run(AmountTime, progress =>
		{
			group.Alpha = Math.Min(1, 4 * (1 - progress));
			node.Position = at + rise * progress;
		}, node).With(Ease.Linear).After(delay).OnDone(node.Destroy);
	}

	static void FlyIcon(Sprite? picture, Vector3 from, Node counter, float aside, float delay)
	{
		var icon = Node.Create("Reward", ViewManager.Instance.MainCanvas);
		icon.MakeRect().Size = new(IconSize);
		icon.ToFront();
		icon.LocalScale = Vector3.Zero;
		var image = icon.Add<Image>();
		(image.Sprite, image.PreserveAspect) = (picture, true);
		var bow = new Vector3(aside / Canvas.UnitsPerWorld, 0, 0);
		Tween.Run(FlightTime, time =>
		{
			var progress = Tween.ApplyEase(time, Ease.In);
			icon.LocalScale = new(Math.Min(1, 4 * time));
			if (!counter.Gone)
				icon.Position = Vector3.Lerp(from, counter.Position, progress) + bow * MathF.Sin(progress * MathF.PI);
		}, icon).With(Ease.Linear).After(delay).OnDone(() =>
		{
			icon.Destroy();
			if (counter.Live()?.GetBelow<Text>()?.Node is { } number)
				Tween.Value(PopScale, 1, PopTime, size => number.LocalScale = new(size), number);
		});
	}
}
