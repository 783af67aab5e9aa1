using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lays out gifts in one row or two and lets them drop in. The first child of the grid is the pattern of a card.</summary>
static class GiftCards
{
	/// <summary>More than these stand in two rows, in smaller cards.</summary>
	const int MaxInOneRow = 6;

	/// <summary>So few have room to be large.</summary>
	const int MaxLargeCards = 4;

	const float SmallCards = 0.8f, LargeCards = 1.4f, DropDelay = 0.06f, DropTime = 0.35f;

	/// <returns>the routine that lets them drop in</returns>
	public static IEnumerator Show(Node window, IReadOnlyList<VC_GiftItem> gifts)
	{
		List<Node> cards = [];
		if (window.FindChildRecursive("Content") is { Children: [var pattern, ..] } list && list.Get<GridLayout>() is { } grid)
		{
			var rows = gifts.Count > MaxInOneRow ? 2 : 1;
			grid.Columns = Math.Max(1, (gifts.Count + rows - 1) / rows);
			var size = rows > 1 ? SmallCards : gifts.Count <= MaxLargeCards ? LargeCards : 1;
			list.LocalScale = new(size, size, 1);
			foreach (var gift in gifts)
			{
				var card = pattern.Copy(list);
				card.Active = true;
				card.Get<CartasGift>()?.SetCartasGiftInfo(gift);
				card.LocalScale = Vector3.Zero;
				cards.Add(card);
			}
			pattern.Active = false;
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
