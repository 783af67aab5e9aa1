using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Shows rewards as cards in one or two rows.</summary>
static class GiftCards
{
	/// <summary>The maximum number of reward cards in a single row. If there are more, the cards are smaller and form two rows.</summary>
	const int MaxInOneRow = 6;

	const int MaxLargeCards = 4;

	const float SmallCardScale = 0.8f, LargeCardScale = 1.4f, DropDelay = 0.06f, DropTime = 0.35f;

	/// <summary>Creates the reward cards, which become visible when the returned coroutine runs.</summary>
	public static IEnumerator Show(Node window, IReadOnlyList<VC_GiftItem> gifts)
	{
		List<Node> cards = [];
		if (window.FindChildRecursive("Content") is { Children: [var template, ..] } list && list.Get<GridLayout>() is { } grid)
		{
			var rows = gifts.Count > MaxInOneRow ? 2 : 1;
			grid.Columns = Math.Max(1, (gifts.Count + rows - 1) / rows);
			var scale = rows > 1 ? SmallCardScale : gifts.Count <= MaxLargeCards ? LargeCardScale : 1;
			list.LocalScale = new(scale, scale, 1);
			foreach (var gift in gifts)
			{
				var card = template.Copy(list);
				card.Active = true;
				card.Get<CartasGift>()?.SetCartasGiftInfo(gift);
				card.LocalScale = Vector3.Zero;
				cards.Add(card);
			}
			template.Active = false;
			if (window.Get<ScrollRect>("Scroll View") is { Node.Rect: { } view } scroll)
				scroll.Enabled = list.Rect!.Width * list.LocalScale.X > view.Width;
		}
		return DropIn(cards);
	}

	static IEnumerator DropIn(List<Node> cards)
	{
		foreach (var card in cards)
		{
			Tween.Scale(card, Vector3.One, DropTime).With(Ease.Spring);
			yield return Wait.Seconds(DropDelay);
		}
	}
}
