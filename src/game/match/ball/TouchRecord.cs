using System.Numerics;

namespace ZT4.Client;

/// <summary>Where the finger or mouse was at one moment of a swipe.</summary>
public sealed class TouchRecord
{
	/// <summary>Pixels from the left edge.</summary>
	public ushort posX { get; private set; }

	/// <summary>Pixels from the top edge.</summary>
	public ushort posY { get; private set; }

	/// <summary>Milliseconds since the touch began.</summary>
	public ushort time { get; private set; }

	public TouchRecord() { }

	public TouchRecord(ushort posX, ushort posY, ushort time) => (this.posX, this.posY, this.time) = (posX, posY, time);

	public Vector2 Position => new(posX, posY);

	/// <summary>It counts as made at another moment.</summary>
	public void SetTime(ushort moment) => time = moment;

	public void Reset() => posX = posY = time = 0;

	public void CopyFrom(TouchRecord other) => (posX, posY, time) = (other.posX, other.posY, other.time);

	public override string ToString() => $"{posX}|{posY} |{time}";
}
