/*
 * Holds the shape that TestSphreCapuse tests against a sphere.
 */
using System.Numerics;

namespace ZT4.Client;

/// <summary>A capsule for collisions.</summary>
public sealed class Capsule
{
	public float Radius { get; set; }

	/// <summary>
	/// The capsule reaches Radius beyond this point.
	/// </summary>
	public Vector3 Top { get; set; }

	public Vector3 Bottom { get; set; }
}
