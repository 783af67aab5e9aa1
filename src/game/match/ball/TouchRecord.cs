using System.Numerics;

namespace ZT4.Client;

/// <summary>The position of the finger or mouse at one moment of a swipe.</summary>
public sealed class TouchRecord
{
	/// <summary>The distance from the left edge of the screen, in pixels.</summary>
	public ushort posX { get; private set; }

	/// <summary>The distance from the top edge of the screen, in pixels.</summary>
	public ushort posY { get; private set; }

	/// <summary>The time since the touch began, in milliseconds.</summary>
	public ushort time { get; private set; }

	public TouchRecord() { }

	public TouchRecord(ushort posX, ushort posY, ushort time) => (this.posX, this.posY, this.time) = (posX, posY, time);

	public Vector2 Position => new(posX, posY);

	public void SetTime(ushort moment) => time = moment;

	public void Reset() => posX = posY = time = 0;

	public void CopyFrom(TouchRecord other) => (posX, posY, time) = (other.posX, other.posY, other.time);

	public override string ToString() => $"{posX}|{posY} |{time}";
}
