using System.Numerics;
using Engine;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>A mesh part on the graphics card, in the scene's own space.</summary>
sealed unsafe class GpuMesh
{
	const int Corners = 0, Normals = 2;

	Raylib_cs.Mesh mesh;
	int version;

	public GpuMesh(MeshPart part)
	{
		// The camera mirrors the scene back, which turns every triangle round once more.
		var indices = (ushort[])part.Indices.Clone();
		for (var i = 0; i + 2 < indices.Length; i += 3)
			(indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
		var count = part.Positions.Length;
		fixed (Vector3* corners = part.Positions, normals = SceneryKinds.Of(part) == SceneryKind.Lines ? Across(part) : part.Normals.Length > 0 ? part.Normals : new Vector3[count])
		fixed (Vector2* uv = part.Uv.Length > 0 ? part.Uv : new Vector2[count])
		fixed (byte* colours = part.Colours ?? [.. Enumerable.Repeat(byte.MaxValue, count * 4)])
		fixed (ushort* triangles = indices)
		{
			mesh = new(count, indices.Length / 3) { Vertices = (float*)corners, Normals = (float*)normals, TexCoords = (float*)uv, Colors = colours, Indices = triangles };
			UploadMesh(ref mesh, dynamic: part.Version > 0 || part.Joints != null);
		}
		// Only the card keeps them. Raylib draws by indices when it holds some, whatever they are.
		mesh.Vertices = mesh.Normals = mesh.TexCoords = null;
		mesh.Colors = null;
		mesh.Indices = (ushort*)MemAlloc(sizeof(ushort));
		version = part.Version;
	}

	public Raylib_cs.Mesh Mesh => mesh;

	/// <summary>The frame that last drew it.</summary>
	public int Used { get; set; }

	/// <summary>For each corner of a painted line, the way to it from the line's middle. Its picture runs from one edge to the other.</summary>
	static Vector3[] Across(MeshPart part)
	{
		var across = new Vector3[part.Positions.Length];
		for (var i = 0; i < part.Indices.Length; i++)
			for (var other = i - i % 3; other < i - i % 3 + 3; other++)
			{
				int corner = part.Indices[i], facing = part.Indices[other];
				var way = (part.Positions[corner] - part.Positions[facing]) / 2;
				if (part.Uv[corner].Y != part.Uv[facing].Y && (across[corner] == default || way.Length() < across[corner].Length()))
					across[corner] = way;
			}
		return across;
	}

	/// <summary>Follows a part whose corners were moved.</summary>
	public void Update(MeshPart part)
	{
		if (version != part.Version)
			UpdateVertices(part.Positions, []);
		version = part.Version;
	}

	/// <param name="normals">empty keeps those that it has</param>
	public void UpdateVertices(ReadOnlySpan<Vector3> corners, ReadOnlySpan<Vector3> normals)
	{
		fixed (Vector3* first = corners)
			UpdateMeshBuffer(mesh, Corners, first, corners.Length * sizeof(Vector3), 0);
		if (!normals.IsEmpty)
			fixed (Vector3* first = normals)
				UpdateMeshBuffer(mesh, Normals, first, normals.Length * sizeof(Vector3), 0);
	}

	public void Free() => UnloadMesh(mesh);
}
