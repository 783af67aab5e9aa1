using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Helpers for texts, images, list rows and positions in the UI.</summary>
public static class UITools
{
	public static void SetTextOrNull(Text? textCop, string text)
	{
		if (textCop != null)
			textCop.Value = text;
	}

	/// <summary>Changes a text and adjusts the size of its UI element. If the text is too wide, its font size is reduced.</summary>
	/// <param name="width">The maximum width of the text, in canvas units</param>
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

	/// <summary>Returns a row of a list and makes it visible. If the row doesn't exist, adds a copy of the list's first row.</summary>
	public static Node GetItem(Node root, int idx) =>
		Activate(idx < root.Children.Count ? root.Children[idx] : root.Children[0].Copy(root));

	static Node Activate(Node item)
	{
		item.Active = true;
		return item;
	}

	/// <summary>Hides all rows of a list that aren't needed, starting with the row at the given index.</summary>
	public static void HideChild(Node trans, int idx)
	{
		for (; idx < trans.Children.Count; idx++)
			trans.Children[idx].Active = false;
	}

	/// <summary>Moves a UI element to a position on the screen.</summary>
	/// <param name="normalizedPos">The position, from (0, 0) at the bottom left of the screen to (1, 1) at the top right</param>
	public static void SetNormaizePos(Node ui, Vector2 normalizedPos)
	{
		if (Canvas.Main is { } canvas)
			ui.Position = canvas.ScreenToWorld(normalizedPos * Screen.Size);
	}

	/// <summary>Returns the scale at which an image covers its entire parent without being distorted.</summary>
	public static float CoveringScale(Node image)
	{
		var (imageRect, parentRect) = (image.Rect!, image.Parent!.Rect!);
		return MathF.Max(parentRect.Width / imageRect.Width, parentRect.Height / imageRect.Height);
	}

	/// <summary>Returns whether two UI elements overlap on the screen.</summary>
	public static bool IsOverLap(UIRect rec, UIRect other)
	{
		var ((aLow, aHigh), (bLow, bHigh)) = (Bounds(rec), Bounds(other));
		return aHigh.X > bLow.X && bHigh.X > aLow.X && aHigh.Y > bLow.Y && bHigh.Y > aLow.Y;

		static (Vector3, Vector3) Bounds(UIRect rect) =>
			rect.WorldCorners() is var corners ? (Vector3.Min(corners[0], corners[2]), Vector3.Max(corners[0], corners[2])) : default;
	}
}
