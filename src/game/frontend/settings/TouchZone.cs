using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Detects a hidden gesture in a corner of the settings window, which is a long press followed by a quick tap.</summary>
sealed class TouchZone
{
	const float Timeout = 0.3f, LongPress = 2;

	static readonly Vector2 size = new(50, 40);

	bool isTouched, wasLongPress;
	int releases;
	float touchStart, touchEnd;

	/// <param name="corner">The lower-left corner of the touch area, in pixels</param>
	/// <returns>True in the frame in which the player completes the gesture</returns>
	public bool Update(Vector2 corner)
	{
		var position = Pointer.Position - corner;
		if (Pointer.Down && position.X >= 0 && position.Y >= 0 && position.X < size.X && position.Y < size.Y)
		{
			if (!isTouched)
				touchStart = Clock.RealNow;
			isTouched = true;
			wasLongPress |= Clock.RealNow - touchStart > LongPress;
			return false;
		}
		if (isTouched)
		{
			(isTouched, touchEnd) = (false, Clock.RealNow);
			releases++;
		}
		if (releases > 0 && Clock.RealNow - touchEnd > Timeout)
			releases = 0;
		if (!wasLongPress || releases < 2)
			return false;
		(wasLongPress, releases) = (false, 0);
		return true;
	}
}
