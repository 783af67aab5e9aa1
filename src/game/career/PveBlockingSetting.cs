using System.Numerics;

namespace ZT4.Client;

/// <summary>Something that stands or moves in the ball's way.</summary>
public sealed class PveBlockingSetting
{
	/// <summary>What it is, as "player_wall".</summary>
	public string? type { get; init; }

	/// <summary>Scene space; the left end of its way when it moves.</summary>
	public Vector3 pos { get; init; }

	/// <summary>Scene units a second.</summary>
	public float speed { get; init; }

	public bool randomPos => pos == Vector3.Zero;
}
