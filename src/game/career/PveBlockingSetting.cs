using System.Numerics;

namespace ZT4.Client;

/// <summary>Describes an obstacle in a career task, which either stands still or moves.</summary>
public sealed class PveBlockingSetting
{
	/// <summary>The type of the obstacle, such as "player_wall".</summary>
	public string? type { get; init; }

	/// <summary>The position of the obstacle in world coordinates. For a moving obstacle, this must be the left end of its path.</summary>
	public Vector3 pos { get; init; }

	/// <summary>The speed of the obstacle, in metres per second.</summary>
	public float speed { get; init; }

	public bool randomPos => pos == Vector3.Zero;
}
