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
	public static void Show(List<VC_GiftItem> gifts, Action? onSeen = null, bool closeOther = false, bool alreadySeen = false)
	{
		if (alreadySeen)
			gifts = gifts.FindAll(static g => KindOf(g) is not (IndexType.ChestDrop or IndexType.SkillPack));
		if (!gifts.TrueForAll(alreadySeen ? static g => KindOf(g) != IndexType.Costume : IsCurrency))
		{
			Win_RecieveGifts.Open(gifts, onSeen, closeOther: closeOther);
			return;
		}
		if (closeOther)
			ViewManager.Instance.CloseAllWindow();
		ViewManager.Instance.CloseCircleLoadingWindow();
		SoundsManger.Instance.Play(SoundID.Unlockability);
		var from = Canvas.Main!.ScreenToWorld(Pointer.Position);
		for (var i = 0; i < gifts.Count; i++)
			ShowFlight(gifts[i], from, i);
		OpenChestShow.OfferToWear(gifts, onSeen);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgPlayCloseAni));
	}

	static IndexType KindOf(VC_GiftItem gift) => ECSIndexHelper.Instance.GetSecondIndexInfo((uint)gift.id)?.IndexType ?? default;

	static bool IsCurrency(VC_GiftItem gift) =>
		gift.number > 0 && KindOf(gift) is IndexType.Coin or IndexType.Diamond or IndexType.Energy or IndexType.AdTicket or IndexType.LotteryChip;

	static void ShowFlight(VC_GiftItem gift, Vector3 from, int index)
	{
		var startPosition = from - new Vector3(0, index * TypeOffset / Canvas.UnitsPerWorld, 0);
		var delay = index * TypeDelay;
		var sprite = ResourceManager.Instance.Load<Sprite>(GiftLook.Of((uint)gift.id, gift.number).ImagePath);
		var counter = FindCounter(KindOf(gift));
		var amount = gift.number > 0 ? $"+{GetValueHelper.Instance.GetValue(gift.number)}" : "";
		ShowAmount(amount, counter == null ? sprite : null, startPosition, delay);
		if (counter == null)
			return;
		var iconCount = Math.Clamp(gift.number, 1, MaxIcons);
		for (var i = 0; i < iconCount; i++)
			FlyIcon(sprite, startPosition, counter,
				iconCount == 1 ? 0 : MaxSideOffset * (2f * i / (iconCount - 1) - 1), delay + i * IconDelay);
	}

	/// <summary>
	/// Returns the part of the screen to which a reward's icons fly, such as the player's coins at the top. Returns null if it isn't
	/// visible.
	/// </summary>
	static Node? FindCounter(IndexType kind)
	{
		foreach (var root in (ReadOnlySpan<Node?>)[ViewManager.Instance.GetTopWindow()?.Node, ViewManager.Instance.GetCurrentView])
			foreach (var name in counters.GetValueOrDefault(kind) ?? [])
				if (root?.Tree().FirstOrDefault(n => n.Name == name && n.ActiveInTree) is { } counter)
					return counter;
		return null;
	}

	static void ShowAmount(string text, Sprite? sprite, Vector3 position, float delay)
	{
		var node = ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/RewardWord")!.Copy(ViewManager.Instance.MainCanvas);
		node.ToFront();
		node.Position = position;
		node.Get<Text>()!.Value = text;
		var icon = node.Get<Image>("Sign")!;
		(icon.Sprite, icon.Node.Active) = (sprite, sprite != null);
		var group = node.GetOrAdd<CanvasGroup>();
		group.Alpha = 0;
		var rise = new Vector3(0, AmountRise / Canvas.UnitsPerWorld, 0);
		Tween.Run(AmountTime, progress =>
		{
			group.Alpha = Math.Min(1, 4 * (1 - progress));
			node.Position = position + rise * progress;
		}, node).With(Ease.Linear).After(delay).OnDone(node.Destroy);
	}

	static void FlyIcon(Sprite? sprite, Vector3 from, Node counter, float sideOffset, float delay)
	{
		var icon = Node.Create("Reward", ViewManager.Instance.MainCanvas);
		icon.MakeRect().Size = new(IconSize);
		icon.ToFront();
		icon.LocalScale = Vector3.Zero;
		var image = icon.Add<Image>();
		(image.Sprite, image.PreserveAspect) = (sprite, true);
		var arcOffset = new Vector3(sideOffset / Canvas.UnitsPerWorld, 0, 0);
		Tween.Run(FlightTime, time =>
		{
			var progress = Tween.ApplyEase(time, Ease.In);
			icon.LocalScale = new(Math.Min(1, 4 * time));
			if (!counter.Gone)
				icon.Position = Vector3.Lerp(from, counter.Position, progress) + arcOffset * MathF.Sin(progress * MathF.PI);
		}, icon).With(Ease.Linear).After(delay).OnDone(() =>
		{
			icon.Destroy();
			if (counter.Live()?.GetBelow<Text>()?.Node is { } counterText)
				Tween.Value(PopScale, 1, PopTime, size => counterText.LocalScale = new(size), counterText);
		});
	}
}
