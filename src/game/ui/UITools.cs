using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Puts texts and pictures into widgets, reuses the rows of lists, and places and compares rectangles on the screen.</summary>
public static class UITools
{
	public static void SetTextOrNull(Text? textCop, string text)
	{
		if (textCop != null)
			textCop.Value = text;
	}

	/// <summary>The rectangle takes the text's own size; where that is too wide, the text shrinks into the limit.</summary>
	public static void AdaptText(Text textCop, string text, float width)
	{
		var (rect, fitter) = (textCop.Node.Rect!, textCop.Get<ContentFitter>());
		textCop.Value = text;
		textCop.BestFit = false;
		var size = textCop.NaturalSize;
		textCop.BestFit = size.X > width;
		if (fitter != null)
			fitter.Enabled = !textCop.BestFit;
		rect.Size = size with { X = Math.Min(size.X, width) };
	}

	/// <summary>The row at a place, shown. A missing one is a copy of the first.</summary>
	public static Node GetItem(Node root, int idx) => Shown(idx < root.Children.Count ? root.Children[idx] : root.Children[0].Copy(root));

	static Node Shown(Node item)
	{
		item.Active = true;
		return item;
	}

	/// <summary>Hides the rows from a place on: what <see cref="GetItem(Node, int)"/> did not fill this time.</summary>
	public static void HideChild(Node trans, int idx)
	{
		for (; idx < trans.Children.Count; idx++)
			trans.Children[idx].Active = false;
	}

	/// <param name="normalizedPos">shares of the screen from its lower left corner</param>
	public static void SetNormaizePos(Node ui, Vector2 normalizedPos)
	{
		if (Canvas.Main is { } canvas)
			ui.Position = canvas.ScreenToWorld(normalizedPos * Screen.Size);
	}

	/// <summary>How much larger a picture must be to fill its parent without a change of shape.</summary>
	public static float CoveringScale(Node picture)
	{
		var (own, place) = (picture.Rect!, picture.Parent!.Rect!);
		return MathF.Max(place.Width / own.Width, place.Height / own.Height);
	}

	/// <summary>Whether two rectangles overlap on the screen; touching is not enough.</summary>
	public static bool IsOverLap(UIRect rec, UIRect other)
	{
		var ((aLow, aHigh), (bLow, bHigh)) = (Bounds(rec), Bounds(other));
		return aHigh.X > bLow.X && bHigh.X > aLow.X && aHigh.Y > bLow.Y && bHigh.Y > aLow.Y;

		static (Vector3, Vector3) Bounds(UIRect rect) => rect.WorldCorners() is var corners ? (Vector3.Min(corners[0], corners[2]), Vector3.Max(corners[0], corners[2])) : default;
	}
}
