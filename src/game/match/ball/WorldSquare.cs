using System.Numerics;

namespace ZT4.Client;

/// <summary>Four corners of a rectangle in pitch coordinates, such as the back panel of the net.</summary>
public sealed class WorldSquare
{
	public Vector3 LeftTop { get; private set; }

	public Vector3 RightTop { get; private set; }

	public Vector3 RightBottom { get; private set; }

	public Vector3 LeftBottom { get; private set; }

	public WorldSquare() { }

	public WorldSquare(Vector3 leftTop, Vector3 rightTop, Vector3 rightBottom, Vector3 leftBottom) =>
		(LeftTop, RightTop, RightBottom, LeftBottom) = (leftTop, rightTop, rightBottom, leftBottom);

	public override string ToString() => $"leftTop:{LeftTop}rightTop:{RightTop}RightBottom:{RightBottom}LeftBottom:{LeftBottom}";
}
