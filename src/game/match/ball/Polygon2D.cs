namespace ZT4.Client;

/// <summary>A flat collision outline that is parallel to the goal, in pitch coordinates.</summary>
public sealed class Polygon2D
{
	public string Name { get; set; } = "";

	public bool IsTrigger { get; set; }

	/// <summary>
	/// The corners of the collision outline: first the X coordinate, which is the same for all corners, then Y and Z of each corner.
	/// </summary>
	public readonly List<float> rect = [];
}
