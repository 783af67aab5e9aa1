using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The part of the screen that nothing covers: on this machine, all of it.</summary>
public static class SafeAreaUtils
{
	/// <summary>Left, bottom, width, height in pixels.</summary>
	public static Vector4 Get() => new(0, 0, Screen.Width, Screen.Height);

	public static Vector2 GetSize() => Screen.Size;
}
