namespace ZT4.Client;

/// <summary>A flat outline across the way to the goal, in game coordinates.</summary>
public sealed class Polygon2D
{
	public string Name { get; set; } = "";

	public bool IsTrigger { get; set; }

	/// <summary>The plane's x, then y and z of each corner.</summary>
	public readonly List<float> rect = [];
}
