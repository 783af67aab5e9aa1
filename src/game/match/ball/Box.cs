using System.Numerics;

namespace ZT4.Client;

/// <summary>A turned box in scene space.</summary>
public sealed class Box
{
	public string Name { get; set; } = "";

	public Vector3 Center { get; set; }

	public Quaternion Rotation { get; set; } = Quaternion.Identity;

	/// <summary>Half its size along its own axes.</summary>
	public Vector3 Extends { get; set; }

	public override string ToString() => $"{Center}|{Rotation}|{Extends}";
}
