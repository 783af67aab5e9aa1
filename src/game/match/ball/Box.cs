using System.Numerics;

namespace ZT4.Client;

/// <summary>A rotated box for collisions, in world coordinates.</summary>
public sealed class Box
{
	public string Name { get; set; } = "";

	public Vector3 Center { get; set; }

	public Quaternion Rotation { get; set; } = Quaternion.Identity;

	/// <summary>Half the size of the box along each of its own axes.</summary>
	public Vector3 Extends { get; set; }

	public override string ToString() => $"{Center}|{Rotation}|{Extends}";
}
