using System.Numerics;

namespace ZT4.Client;

/// <summary>A rounded rod; contacts read only its two ends and its radius.</summary>
public sealed class Capsule
{
	public string Name { get; set; } = "";

	public bool IsTrigger { get; set; }

	public float Radius { get; set; }

	public float Height { get; set; }

	public Vector3 Center { get; set; }

	public Quaternion Rotation { get; set; } = Quaternion.Identity;

	public Vector3 Top { get; set; }

	public Vector3 Bottom { get; set; }
}
