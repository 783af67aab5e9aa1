/*
 * Holds a mutable sphere; holders of one reference see each other's changes.
 */
using System.Numerics;

namespace ZT4.Client;

public sealed class Sphere
{
	public Vector3 Center { get; set; }

	/// <summary>
	/// Stays 0, a single point, until set.
	/// </summary>
	public float Radius { get; set; }
}
