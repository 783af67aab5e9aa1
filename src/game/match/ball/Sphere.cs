using System.Numerics;

namespace ZT4.Client;

public sealed class Sphere
{
	public string Name { get; set; } = "";

	public bool IsTrigger { get; set; }

	public Vector3 Center { get; set; }

	public float Radius { get; set; }
}
