using System.Numerics;
using Engine;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>A mesh part that was uploaded to the GPU.</summary>
sealed unsafe class GpuMesh
{
	const int PositionBuffer = 0, NormalBuffer = 2;

	Raylib_cs.Mesh mesh;
	int version;

	public GpuMesh(MeshPart part)
	{
		// Reverse the vertex order of all triangles, because the camera mirrors the scene.
		var indices = (ushort[])part.Indices.Clone();
		for (var i = 0; i + 2 < indices.Length; i += 3)
			(indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
		var count = part.Positions.Length;
		var directions = SceneryKinds.Of(part) == SceneryKind.Lines ? OffsetsFromLineCentre(part)
			: part.Normals.Length > 0 ? part.Normals
			: new Vector3[count];
		fixed (Vector3* positions = part.Positions, normals = directions)
		fixed (Vector2* uv = part.Uv.Length > 0 ? part.Uv : new Vector2[count])
		fixed (byte* colours = part.Colours ?? [.. Enumerable.Repeat(byte.MaxValue, count * 4)])
		fixed (ushort* triangles = indices)
		{
			mesh = new(count, indices.Length / 3)
			{
				Vertices = (float*)positions,
				Normals = (float*)normals,
				TexCoords = (float*)uv,
				Colors = colours,
				Indices = triangles
			};
			UploadMesh(ref mesh, dynamic: part.Version > 0 || part.Joints != null);
		}
		// The mesh has been copied to the GPU, so clear the pointers to its arrays. Only the pointer to the indices must not be null, because
		// Raylib would then ignore the indices on the GPU. Let it point to a dummy array.
		mesh.Vertices = mesh.Normals = mesh.TexCoords = null;
		mesh.Colors = null;
		mesh.Indices = (ushort*)MemAlloc(sizeof(ushort));
		version = part.Version;
	}

	public Raylib_cs.Mesh Mesh => mesh;

	/// <summary>The number of the frame that last used the mesh.</summary>
	public int LastUsedFrame { get; set; }

	/// <summary>
	/// Returns a vector for each vertex of a pitch marking, from the centre of the line to the vertex. The shader uses these vectors to widen
	/// distant lines.
	/// </summary>
	static Vector3[] OffsetsFromLineCentre(MeshPart part)
	{
		var offsets = new Vector3[part.Positions.Length];
		for (var i = 0; i < part.Indices.Length; i++)
			for (var neighbour = i - i % 3; neighbour < i - i % 3 + 3; neighbour++)
			{
				int corner = part.Indices[i], neighbourCorner = part.Indices[neighbour];
				var offset = (part.Positions[corner] - part.Positions[neighbourCorner]) / 2;
				if (part.Uv[corner].Y != part.Uv[neighbourCorner].Y && (offsets[corner] == default || offset.Length() < offsets[corner].Length()))
					offsets[corner] = offset;
			}
		return offsets;
	}

	/// <summary>Uploads the vertices of the mesh again if they have changed.</summary>
	public void Update(MeshPart part)
	{
		if (version != part.Version)
			UpdateVertices(part.Positions, []);
		version = part.Version;
	}

	/// <param name="normals">The new normals, or an empty span to keep the current normals</param>
	public void UpdateVertices(ReadOnlySpan<Vector3> positions, ReadOnlySpan<Vector3> normals)
	{
		fixed (Vector3* pointer = positions)
			UpdateMeshBuffer(mesh, PositionBuffer, pointer, positions.Length * sizeof(Vector3), 0);
		if (!normals.IsEmpty)
			fixed (Vector3* pointer = normals)
				UpdateMeshBuffer(mesh, NormalBuffer, pointer, normals.Length * sizeof(Vector3), 0);
	}

	public void Free() => UnloadMesh(mesh);
}
