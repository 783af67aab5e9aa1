namespace ZT4.Client;

/// <summary>A flat collision outline that is parallel to the goal, in pitch coordinates.</summary>
public sealed class Polygon2D
{
	public string Name { get; set; } = "";

	public bool IsTrigger { get; set; }

	/// <summary>The X coordinate of the outline's plane, followed by Y and Z of each corner.</summary>
	public readonly List<float> rect = [];
}
