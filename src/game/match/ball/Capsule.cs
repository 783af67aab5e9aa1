using System.Numerics;

namespace ZT4.Client;

/// <summary>A rounded rod; contacts read only its two ends and its radius.</summary>
public sealed class Capsule
{
	public float Radius { get; set; }

	public Vector3 Top { get; set; }

	public Vector3 Bottom { get; set; }
}
