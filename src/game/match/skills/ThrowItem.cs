using System.Numerics;

namespace ZT4.Client;

/// <summary>Things that skills throw on the pitch.</summary>
public static class ThrowItem
{
	/// <summary>Where a false ball would meet the goal, in game space; zero when there is none.</summary>
	public static Vector4 fakeBallTarget;
}
