using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Detects a hidden gesture in a corner of the settings window, which is a long press followed by a quick tap.</summary>
sealed class TouchZone
{
	const float Timeout = 0.3f, LongPress = 2;

	static readonly Vector2 size = new(50, 40);

	bool touched, longPressed;
	int releases;
	float start, end;

	/// <param name="corner">The lower-left corner of the touch area, in pixels</param>
	/// <returns>True in the frame in which the player completes the gesture</returns>
	public bool Update(Vector2 corner)
	{
		var at = Pointer.Position - corner;
		if (Pointer.Down && at.X >= 0 && at.Y >= 0 && at.X < size.X && at.Y < size.Y)
		{
			if (!touched)
				start = Clock.RealNow;
			touched = true;
			longPressed |= Clock.RealNow - start > LongPress;
			return false;
		}
		if (touched)
		{
			(touched, end) = (false, Clock.RealNow);
			releases++;
		}
		if (releases > 0 && Clock.RealNow - end > Timeout)
			releases = 0;
		if (!longPressed || releases < 2)
			return false;
		(longPressed, releases) = (false, 0);
		return true;
	}
}
