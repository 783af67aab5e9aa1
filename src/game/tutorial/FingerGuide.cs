using Engine;

namespace ZT4.Client;

/// <summary>A finger that points at what to press next.</summary>
public static class FingerGuide
{
	public enum MyDirection
	{
		up,
		down,
		left,
		right,
		rightFinger,
		leftFinger,
	}

	/// <param name="force">only touches on the target pass</param>
	public static void Show(Node rect, Action? call, MyDirection type, bool force = true, Action? forceBlockClickAction = null, float scale = 1)
	{
	}

	public static void CloseBlock()
	{
	}
}
