/*
 * Stateless helpers that round a number or write straight to a node's transform or anchored
 * position.
 */
using System.Numerics;
using Engine;

namespace ZT4.Client;

public static class CalculationMethods
{
	/// <summary>
	/// Rounds towards negative infinity: -0.5 gives -1, where a plain cast would give 0.
	/// </summary>
	public static int FloorToInt(float value) => (int)MathF.Floor(value);

	public static void ResetTransform(Node trans)
	{
		trans.LocalPosition = Vector3.Zero;
		trans.LocalRotation = Quaternion.Identity;
		trans.LocalScale = Vector3.One;
	}

	/// <summary>Changes only the coordinates that are given.</summary>
	public static void SetAnchoredPosition(Node trans, float? x, float? y)
	{
		var rect = trans.Rect!;
		rect.AnchoredPosition = new(x ?? rect.AnchoredPosition.X, y ?? rect.AnchoredPosition.Y);
	}
}
