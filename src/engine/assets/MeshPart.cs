using System.Numerics;

namespace Engine;

/// <summary>
/// The triangles of a mesh that use the same material. The joints of each vertex are indices into the skeleton's list of bones.
/// </summary>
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

	/// <summary>Increases when the vertices change, so that the renderer uploads them again.</summary>
	public int Version;

	/// <summary>The GPU resources for this mesh. Managed by the renderer.</summary>
	public object? Uploaded;

	Bounds? bounds;

	public Bounds Bounds => bounds ??= Engine.Bounds.Of(Positions);

	public void Changed()
	{
		bounds = null;
		Version++;
	}
}
