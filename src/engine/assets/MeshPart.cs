using System.Numerics;

namespace Engine;

/// <summary>Triangles of one material. Joints lead into the skeleton's list of bones.</summary>
public sealed class MeshPart
{
	public string Material = "";
	public Colour Colour = Colour.White;
	public Vector3[] Positions = [];
	public Vector3[] Normals = [];
	public Vector2[] Uv = [];
	public byte[]? Colours;
	public byte[]? Joints;
	public float[]? Weights;
	public ushort[] Indices = [];

	/// <summary>Grows when the arrays' content changes.</summary>
	public int Version;

	/// <summary>What the drawing side keeps for it.</summary>
	public object? Uploaded;

	Bounds? bounds;

	public Bounds Bounds => bounds ??= Engine.Bounds.Of(Positions);

	public void Changed()
	{
		bounds = null;
		Version++;
	}
}
