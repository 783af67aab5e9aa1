/*
 * Parses a binary glTF model in the constructor, which fills the lists of nodes, meshes, bones and
 * clips and then lets go of the JSON and binary data. Nodes are read first, because the skin and
 * the clips look up node names by index. Coordinates are mirrored along the x axis during reading,
 * so the lists already hold left-handed values. Build then turns them into a tree of scene nodes,
 * and GlbParts adds the components.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>Reads a binary glTF model, and converts its right-handed coordinates to the left-handed coordinates of the scene.</summary>
public sealed class GlbFile
{
	/// <summary>
	/// Parent and Mesh are indices into Nodes and Meshes, or -1 for none. Position and Rotation are
	/// already mirrored.
	/// </summary>
	public sealed record FileNode(string Name, int Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale, int Mesh, JsonElement Extras);

	// The JSON and binary parts of the model file. They are only needed while the file is parsed.
	readonly JsonElement json;
	readonly byte[] bytes = [];

	public List<FileNode> Nodes { get; } = [];

	public List<Mesh> Meshes { get; } = [];

	public List<Clip> Clips { get; } = [];

	/// <summary>The names of the bones. The joint numbers in a mesh are indices into this list.</summary>
	public string[] Bones { get; private set; } = [];

	public Matrix4x4[] InverseBind { get; private set; } = [];

	public GlbFile(byte[] data)
	{
		if (data.Length < 20 || !data.AsSpan().StartsWith("glTF"u8))
			throw new InvalidDataException("this isn't a binary glTF model");
		if (BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(8)) is var expectedLength && expectedLength > data.Length)
			throw new InvalidDataException($"the model file ends after {data.Length} of {expectedLength} bytes");
		var length = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(12));
		using var document = JsonDocument.Parse(data.AsMemory(20, length));
		json = document.RootElement;
		// The JSON text starts at byte 20 and is followed by the 8-byte header of the binary
		// chunk, hence 28 + length. A model without binary data keeps the empty array.
		if (data.Length > 28 + length)
			bytes = data[(28 + length)..];
		ReadNodes();
		ReadMeshes();
		ReadSkin();
		ReadClips();
		(json, bytes) = (default, []);
	}

	public static Vector3 Mirror(Vector3 v) => v with { X = -v.X };

	/// <summary>
	/// Mirroring x keeps the turn around x and reverses those around y and z: (0.5, 0.5, 0.5, 0.5)
	/// becomes (0.5, -0.5, -0.5, 0.5).
	/// </summary>
	public static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

	static readonly Matrix4x4 MirrorMatrix = Matrix4x4.CreateScale(-1, 1, 1);

	/// <summary>Converts a matrix between left-handed and right-handed coordinates.</summary>
	public static Matrix4x4 Mirror(Matrix4x4 m) => MirrorMatrix * m * MirrorMatrix;

	static JsonElement[] List(JsonElement e, string name) => e.TryGetProperty(name, out var v) ? [.. v.EnumerateArray()] : [];

	static int Int(JsonElement e, string name, int fallback) => e.TryGetProperty(name, out var v) ? v.GetInt32() : fallback;

	static float[] Floats(JsonElement e, string name, float[] fallback) =>
		e.TryGetProperty(name, out var v) ? [.. v.EnumerateArray().Select(x => x.GetSingle())] : fallback;

	void ReadNodes()
	{
		var nodes = List(json, "nodes");
		// The file lists the children of a node, but FileNode needs the parent, so the lists are
		// inverted first. Nodes that aren't listed as a child keep -1 and become roots.
		var parent = Enumerable.Repeat(-1, nodes.Length).ToArray();
		for (var i = 0; i < nodes.Length; i++)
			foreach (var child in List(nodes[i], "children"))
				parent[child.GetInt32()] = i;
		for (var i = 0; i < nodes.Length; i++)
		{
			var n = nodes[i];
			float[] t = Floats(n, "translation", [0, 0, 0]), r = Floats(n, "rotation", [0, 0, 0, 1]), s = Floats(n, "scale", [1, 1, 1]);
			// The custom properties are cloned because the JSON document is disposed when the
			// constructor ends, but Build still needs them.
			Nodes.Add(new(n.GetProperty("name").GetString()!, parent[i], Mirror(new Vector3(t[0], t[1], t[2])),
				Mirror(new Quaternion(r[0], r[1], r[2], r[3])), new(s[0], s[1], s[2]), Int(n, "mesh", -1),
				n.TryGetProperty("extras", out var extras) ? extras.Clone() : default));
		}
	}

	(int Offset, int Count, int Type, int Width) ReadAccessor(int index)
	{
		// The accessor's offset is relative to its buffer view, so the two are added. Callers read
		// the elements as tightly packed. Width is the number of components per element, with 16
		// for a 4 × 4 matrix.
		var a = json.GetProperty("accessors")[index];
		var view = json.GetProperty("bufferViews")[a.GetProperty("bufferView").GetInt32()];
		var width = a.GetProperty("type").GetString() switch { "SCALAR" => 1, "VEC2" => 2, "VEC3" => 3, "VEC4" => 4, _ => 16 };
		return (Int(view, "byteOffset", 0) + Int(a, "byteOffset", 0), a.GetProperty("count").GetInt32(),
			a.GetProperty("componentType").GetInt32(), width);
	}

	float[] ReadFloats(int index)
	{
		var (offset, count, type, width) = ReadAccessor(index);
		var values = new float[count * width];
		// 5126 is glTF's code for 32-bit floats. Other components are read as single bytes and
		// scaled from 0–255 to 0–1, so 51 becomes 0.2.
		if (type == 5126)
			Buffer.BlockCopy(bytes, offset, values, 0, values.Length * 4);
		else
			for (var i = 0; i < values.Length; i++)
				values[i] = bytes[offset + i] / 255f;
		return values;
	}

	byte[]? ReadBytes(int index)
	{
		// ReadPart passes -1 for an attribute that the mesh doesn't have. The resulting null
		// matters: GlbParts recognises skinned meshes by their joints.
		if (index < 0)
			return null;
		var (offset, count, _, width) = ReadAccessor(index);
		return bytes[offset..(offset + count * width)];
	}

	Vector3[] ReadVectors(int index)
	{
		var v = ReadFloats(index);
		var vectors = new Vector3[v.Length / 3];
		for (var i = 0; i < vectors.Length; i++)
			vectors[i] = new(-v[i * 3], v[i * 3 + 1], v[i * 3 + 2]);
		return vectors;
	}

	void ReadMeshes()
	{
		var meshes = List(json, "meshes");
		foreach (var mesh in meshes)
			Meshes.Add(new(mesh.GetProperty("name").GetString()!, [.. List(mesh, "primitives").Select(ReadPart)]));
		// This needs a second pass, because the distant version of a mesh may come later in the
		// file. If a mesh has extras, they must include "distant".
		for (var i = 0; i < meshes.Length; i++)
			if (meshes[i].TryGetProperty("extras", out var extras))
				Meshes[i].Distant = Meshes[extras.GetProperty("distant").GetInt32()];
	}

	MeshPart ReadPart(JsonElement primitive)
	{
		var attributes = primitive.GetProperty("attributes");
		int AccessorIndex(string name) => Int(attributes, name, -1);
		var material = json.GetProperty("materials")[primitive.GetProperty("material").GetInt32()];
		var colour = Floats(material.GetProperty("pbrMetallicRoughness"), "baseColorFactor", [1, 1, 1, 1]);
		var positions = ReadVectors(AccessorIndex("POSITION"));

		var (offset, count, _, _) = ReadAccessor(primitive.GetProperty("indices").GetInt32());
		var indices = new ushort[count];
		Buffer.BlockCopy(bytes, offset, indices, 0, count * 2);
		// Mirroring turns the triangles inside out. Swapping two corners restores their front
		// side: 0, 1, 2 becomes 0, 2, 1.
		for (var i = 0; i + 2 < count; i += 3)
			(indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);

		var uv = new Vector2[positions.Length];
		if (AccessorIndex("TEXCOORD_0") >= 0)
		{
			var v = ReadFloats(AccessorIndex("TEXCOORD_0"));
			for (var i = 0; i < uv.Length; i++)
				uv[i] = new(v[i * 2], v[i * 2 + 1]);
		}
		return new()
		{
			Material = material.GetProperty("name").GetString()!,
			Colour = new(colour[0], colour[1], colour[2], colour[3]),
			Positions = positions,
			Normals = ReadVectors(AccessorIndex("NORMAL")),
			Uv = uv,
			Colours = ReadBytes(AccessorIndex("COLOR_0")),
			Joints = ReadBytes(AccessorIndex("JOINTS_0")),
			Weights = AccessorIndex("WEIGHTS_0") < 0 ? null : ReadFloats(AccessorIndex("WEIGHTS_0")),
			Indices = indices,
		};
	}

	void ReadSkin()
	{
		if (List(json, "skins") is not [var skin, ..])
			return;
		Bones = [.. List(skin, "joints").Select(j => Nodes[j.GetInt32()].Name)];
		var m = ReadFloats(skin.GetProperty("inverseBindMatrices").GetInt32());
		InverseBind = new Matrix4x4[Bones.Length];
		for (var i = 0; i < Bones.Length; i++)
		{
			var k = m.AsSpan(i * 16, 16);
			// glTF stores matrices column by column for column vectors, which is the same sequence
			// as the rows of a Matrix4x4 for row vectors. They therefore need no transposing, and
			// the translation is in k[12] to k[14].
			InverseBind[i] = Mirror(new Matrix4x4(
				k[0], k[1], k[2], k[3],
				k[4], k[5], k[6], k[7],
				k[8], k[9], k[10], k[11],
				k[12], k[13], k[14], k[15]));
		}
	}

	void ReadClips()
	{
		// Maps accessor indices to key times. Tracks with the same input share one array, even
		// across clips, so don't modify it for a single track.
		Dictionary<int, float[]> times = [];
		foreach (var animation in List(json, "animations"))
		{
			var samplers = List(animation, "samplers");
			List<Track> tracks = [];
			foreach (var channel in List(animation, "channels"))
			{
				var sampler = samplers[channel.GetProperty("sampler").GetInt32()];
				var target = channel.GetProperty("target");
				var input = sampler.GetProperty("input").GetInt32();
				if (!times.TryGetValue(input, out var keyTimes))
					times[input] = keyTimes = ReadFloats(input);
				var values = ReadFloats(sampler.GetProperty("output").GetInt32());
				var kind = target.GetProperty("path").GetString() switch
				{
					"rotation" => TrackKind.Rotation,
					"scale" => TrackKind.Scale,
					_ => TrackKind.Position
				};
				// Mirrors the keys like the poses of the nodes. ReadFloats returns a new array for
				// each channel, so shared data isn't mirrored twice. Scales don't change.
				if (kind == TrackKind.Position)
					for (var i = 0; i < values.Length; i += 3)
						values[i] = -values[i];
				else if (kind == TrackKind.Rotation)
					for (var i = 0; i < values.Length; i += 4)
						(values[i + 1], values[i + 2]) = (-values[i + 1], -values[i + 2]);
				tracks.Add(new(Nodes[target.GetProperty("node").GetInt32()].Name, kind, keyTimes, values));
			}
			// A clip lasts as long as its longest track: last keys at 1.2 and 2 give 2. Max throws
			// if an animation has no channels.
			Clips.Add(new(animation.GetProperty("name").GetString()!, tracks.Max(t => t.Times[^1]), [.. tracks]));
		}
	}

	/// <summary>Creates a template with the nodes, meshes, colliders and cameras of the model.</summary>
	public Node Build(string name)
	{
		var nodes = new Node[Nodes.Count];
		var roots = new List<Node>();
		for (var i = 0; i < nodes.Length; i++)
		{
			var n = Nodes[i];
			nodes[i] = new(n.Name);
			nodes[i].SetLocalPose(n.Position, n.Rotation, n.Scale);
			GlbParts.Add(nodes[i], n, n.Mesh < 0 ? null : Meshes[n.Mesh]);
		}
		// Attach the children after all nodes were created, because the file may list children before their parents.
		for (var i = 0; i < nodes.Length; i++)
			if (Nodes[i].Parent < 0)
				roots.Add(nodes[i]);
			else
				nodes[Nodes[i].Parent].Attach(nodes[i]);

		// A single root becomes the template itself, and its name from the file is replaced.
		// Otherwise an extra node holds the roots.
		Node root;
		if (roots.Count == 1)
			root = roots[0];
		else
		{
			root = new();
			foreach (var node in roots)
				root.Attach(node);
		}
		root.Name = name;
		// Bind the skins last, because AllBelow only finds renderers that are already attached to
		// the tree.
		foreach (var skinned in root.AllBelow<SkinnedRenderer>())
			skinned.Bind(Bones, InverseBind, root);
		return root;
	}
}
