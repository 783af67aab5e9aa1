/*
 * Parses a binary glTF file into plain arrays and records that need no graphics card. The
 * constructor splits the data into its JSON and binary chunks, then runs the readers that fill the
 * public collections. ReadAccessor turns an accessor index into a byte offset and a count, and
 * ReadFloats and ReadBytes copy the values out. Indices are kept as they are in the JSON, so
 * parents, joints and track targets are positions in Nodes, and Node.Mesh is a position in Meshes.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Text.Json;

namespace Look;

/// <summary>Reads the nodes, meshes, skin and clips of a .glb file. Works without a graphics card.</summary>
public sealed class GlbFile
{
	/// <summary>
	/// Parent is -1 for a root and Mesh is -1 for a node without a mesh. Extras has the kind
	/// Undefined if the JSON has none.
	/// </summary>
	public sealed record Node(string Name, int Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale, int Mesh, JsonElement Extras);
	/// <summary>
	/// The nullable arrays are null if the primitive lacks that attribute.
	/// </summary>
	public sealed record MeshPart(string Material, Vector4 Colour, float[] Positions, float[] Normals, float[]? Uv, byte[]? Colours,
		byte[]? Joints, float[]? Weights, ushort[] Indices);
	/// <summary>
	/// Tracks can share one Times array, so don't change it in place.
	/// </summary>
	public sealed record Track(int Node, string Path, float[] Times, float[] Values);
	public sealed record Clip(string Name, float Length, Track[] Tracks, JsonElement Extras);

	public readonly List<Node> Nodes = [];
	public readonly List<(string Name, List<MeshPart> Parts)> Meshes = [];
	public readonly List<Clip> Clips = [];
	public int[] Joints = [];
	/// <summary>
	/// InverseBind[i] belongs to the node Joints[i]. Both stay empty without a skin.
	/// </summary>
	public Matrix4x4[] InverseBind = [];

	readonly JsonElement json;
	readonly byte[] bytes = [];

	public GlbFile(string path)
	{
		var data = File.ReadAllBytes(path);
		// A .glb file has a 12-byte header, then the length and type of the JSON chunk, so the
		// JSON starts at byte 20. The document isn't disposed, because the Extras elements still
		// refer to it.
		var length = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(12));
		json = JsonDocument.Parse(data.AsMemory(20, length)).RootElement;
		// Skips the 8-byte header of the binary chunk: with 100 bytes of JSON, the binary data
		// starts at 128.
		if (data.Length > 20 + length + 8)
			bytes = data[(20 + length + 8)..];
		ReadNodes();
		ReadMeshes();
		ReadSkin();
		ReadClips();
	}

	/// <summary>Combines the clips of several files with the first file. All files must have the same nodes.</summary>
	public static GlbFile JoinClips(IEnumerable<string> paths)
	{
		var files = paths.Select(p => new GlbFile(p)).ToArray();
		// This extends the first file's own list. Tracks keep their node numbers, which is why the
		// nodes must be in the same order.
		foreach (var file in files.Skip(1))
			files[0].Clips.AddRange(file.Clips);
		return files[0];
	}

	static JsonElement[] List(JsonElement e, string name) => e.TryGetProperty(name, out var v) ? [.. v.EnumerateArray()] : [];
	static int Int(JsonElement e, string name, int defaultValue) => e.TryGetProperty(name, out var v) ? v.GetInt32() : defaultValue;
	static float[] Floats(JsonElement e, string name, float[] defaultValue) =>
		e.TryGetProperty(name, out var v) ? [.. v.EnumerateArray().Select(x => x.GetSingle())] : defaultValue;
	static JsonElement GetExtras(JsonElement e) => e.TryGetProperty("extras", out var v) ? v : default;

	void ReadNodes()
	{
		var nodes = List(json, "nodes");
		// glTF stores children, so this inverts the lists. A node that is nobody's child keeps -1.
		var parents = Enumerable.Repeat(-1, nodes.Length).ToArray();
		for (var i = 0; i < nodes.Length; i++)
			foreach (var c in List(nodes[i], "children"))
				parents[c.GetInt32()] = i;
		for (var i = 0; i < nodes.Length; i++)
		{
			var node = nodes[i];
			float[] t = Floats(node, "translation", [0, 0, 0]), r = Floats(node, "rotation", [0, 0, 0, 1]),
				s = Floats(node, "scale", [1, 1, 1]);
			Nodes.Add(new(node.GetProperty("name").GetString()!, parents[i], new(t[0], t[1], t[2]), new(r[0], r[1], r[2], r[3]),
				new(s[0], s[1], s[2]), Int(node, "mesh", -1), GetExtras(node)));
		}
	}

	(int Offset, int Count, int Type, int Width) ReadAccessor(int index)
	{
		var accessor = json.GetProperty("accessors")[index];
		var view = json.GetProperty("bufferViews")[accessor.GetProperty("bufferView").GetInt32()];
		// The result has no stride, so elements must be packed without gaps. Unlisted types count
		// as 16 numbers, as a 4x4 matrix needs.
		var width = accessor.GetProperty("type").GetString() switch { "SCALAR" => 1, "VEC2" => 2, "VEC3" => 3, "VEC4" => 4, _ => 16 };
		return (Int(view, "byteOffset", 0) + Int(accessor, "byteOffset", 0), accessor.GetProperty("count").GetInt32(),
			accessor.GetProperty("componentType").GetInt32(), width);
	}

	float[] ReadFloats(int index)
	{
		var (offset, count, type, width) = ReadAccessor(index);
		var values = new float[count * width];
		// 5126 is the glTF code for 32-bit floats. Other types are read as single bytes and scaled
		// to 0..1, so 128 becomes about 0.502.
		if (type == 5126)
			Buffer.BlockCopy(bytes, offset, values, 0, values.Length * 4);
		else
			for (var i = 0; i < values.Length; i++)
				values[i] = bytes[offset + i] / 255f;
		return values;
	}

	byte[] ReadBytes(int index)
	{
		var (offset, count, _, width) = ReadAccessor(index);
		return bytes[offset..(offset + count * width)];
	}

	void ReadMeshes()
	{
		foreach (var mesh in List(json, "meshes"))
		{
			var parts = new List<MeshPart>();
			foreach (var primitive in List(mesh, "primitives"))
			{
				var attributes = primitive.GetProperty("attributes");
				// A missing attribute gives -1. Positions and normals are read without a check, so
				// they must exist.
				int AccessorIndex(string name) => Int(attributes, name, -1);
				var material = json.GetProperty("materials")[primitive.GetProperty("material").GetInt32()];
				var colour = Floats(material.GetProperty("pbrMetallicRoughness"), "baseColorFactor", [1, 1, 1, 1]);
				var (offset, count, _, _) = ReadAccessor(primitive.GetProperty("indices").GetInt32());
				var indices = new ushort[count];
				// Copies two bytes per index, so the indices must be 16-bit.
				Buffer.BlockCopy(bytes, offset, indices, 0, count * 2);
				parts.Add(new(material.GetProperty("name").GetString()!, new(colour[0], colour[1], colour[2], colour[3]),
					ReadFloats(AccessorIndex("POSITION")), ReadFloats(AccessorIndex("NORMAL")),
					AccessorIndex("TEXCOORD_0") < 0 ? null : ReadFloats(AccessorIndex("TEXCOORD_0")),
					AccessorIndex("COLOR_0") < 0 ? null : ReadBytes(AccessorIndex("COLOR_0")),
					AccessorIndex("JOINTS_0") < 0 ? null : ReadBytes(AccessorIndex("JOINTS_0")),
					AccessorIndex("WEIGHTS_0") < 0 ? null : ReadFloats(AccessorIndex("WEIGHTS_0")), indices));
			}
			Meshes.Add((mesh.GetProperty("name").GetString()!, parts));
		}
	}

	void ReadSkin()
	{
		if (List(json, "skins") is not [var skin, ..])
			return;
		Joints = [.. List(skin, "joints").Select(j => j.GetInt32())];
		var matrices = ReadFloats(skin.GetProperty("inverseBindMatrices").GetInt32());
		InverseBind = new Matrix4x4[Joints.Length];
		for (var i = 0; i < Joints.Length; i++)
		{
			// glTF stores columns for column vectors and Matrix4x4 stores rows for row vectors, so
			// the numbers keep their order and k[12] to k[14] become the translation.
			var k = matrices.AsSpan(i * 16, 16);
			InverseBind[i] = new(k[0], k[1], k[2], k[3], k[4], k[5], k[6], k[7], k[8], k[9], k[10], k[11], k[12], k[13], k[14], k[15]);
		}
	}

	void ReadClips()
	{
		var timesByAccessor = new Dictionary<int, float[]>();
		// Channels often share their key times, so each accessor is read once.
		float[] ReadTimes(int i) => timesByAccessor.TryGetValue(i, out var t) ? t : timesByAccessor[i] = ReadFloats(i);
		foreach (var animation in List(json, "animations"))
		{
			var samplers = List(animation, "samplers");
			var tracks = List(animation, "channels").Select(channel =>
			{
				var sampler = samplers[channel.GetProperty("sampler").GetInt32()];
				var target = channel.GetProperty("target");
				return new Track(target.GetProperty("node").GetInt32(), target.GetProperty("path").GetString()!,
					ReadTimes(sampler.GetProperty("input").GetInt32()), ReadFloats(sampler.GetProperty("output").GetInt32()));
			}).ToArray();
			// The length is the latest last key, so a clip needs at least one channel, and each
			// channel at least one key.
			Clips.Add(new(animation.GetProperty("name").GetString()!, tracks.Max(t => t.Times[^1]), tracks, GetExtras(animation)));
		}
	}
}
