/*
 * Loads the shaders and keeps the card's copies of the engine's pictures, render targets and mesh
 * parts. Each engine object holds its copy in its Uploaded property, so Picture, Target and Upload
 * do the costly work only when that copy is missing or no longer fits. The Draw methods then
 * combine an uploaded piece with a shader, a colour and up to four pictures. The field
 * initialisers already call raylib, so a window must be open before a Card is created. Drawing and
 * freeing belong on the drawing thread.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;
using Texture = Engine.Texture;

namespace Desktop;

/// <summary>Shaders, and bringing the engine's meshes and pictures to the graphics card. The scene is mirrored back on the way.</summary>
sealed unsafe class Card
{
	/// <summary>
	/// Uniform locations by shader id and name, so that each name is looked up once per shader. A
	/// result of -1 is remembered too.
	/// </summary>
	readonly Dictionary<(uint, string), int> places = [];
	/// <summary>
	/// Unmanaged, because a mesh stores the bare pointer. All skinned draws share this buffer, and
	/// each overwrites it.
	/// </summary>
	readonly Matrix4x4* bones = (Matrix4x4*)NativeMemory.AllocZeroed(64, (nuint)sizeof(Matrix4x4));
	readonly Matrix4x4[] work = new Matrix4x4[64];
	Material material = LoadMaterialDefault();

	public readonly Shader Figure = Load("toon.vs", "toon.fs", "#define SKINNED\n");
	public readonly Shader Face = Load("toon.vs", "toon.fs", "#define SKINNED\n#define FACE\n");
	public readonly Shader Solid = Load("toon.vs", "toon.fs", "");
	public readonly Shader Scenery = Load("world.vs", "world.fs", "");
	public readonly Shader Crowd = Load("crowd.vs", "crowd.fs", "");
	public readonly Shader Plain = Load("plain.vs", "plain.fs", "");
	public readonly Shader Soften = Load("plain.vs", "soften.fs", "");
	public readonly Shader FigureShadow = Load("shadow.vs", "shadow.fs", "#define SKINNED\n");
	public readonly Shader SolidShadow = Load("shadow.vs", "shadow.fs", "");
	public readonly Texture2D White = LoadTextureFromImage(GenImageColor(4, 4, Color.White));
	public readonly Texture2D Clear = LoadTextureFromImage(GenImageColor(4, 4, Color.Blank));

	public Card()
	{
		// raylib binds the material's map number i to the sampler at the location for MapAlbedo +
		// i. Redirecting these entries makes maps 1 to 3 reach samplers with the shaders' own
		// names.
		Crowd.Locs[(int)ShaderLocationIndex.MapMetalness] = GetShaderLocation(Crowd, "shape");
		Face.Locs[(int)ShaderLocationIndex.MapMetalness] = GetShaderLocation(Face, "layer1");
		Face.Locs[(int)ShaderLocationIndex.MapNormal] = GetShaderLocation(Face, "layer2");
		Face.Locs[(int)ShaderLocationIndex.MapRoughness] = GetShaderLocation(Face, "layer3");
	}

	static Shader Load(string vs, string fs, string define)
	{
		static string Read(string name) => File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "shaders", name));
		var light = Read("light.glsl");
		// GLSL wants the version line first. The defines come next, so that both the shared light
		// code and the shader itself see them.
		return LoadShaderFromMemory("#version 330\n" + define + light + Read(vs), "#version 330\n" + define + light + Read(fs));
	}

	public void Set<T>(Shader shader, string name, T value, ShaderUniformDataType type) where T : unmanaged
	{
		if (!places.TryGetValue((shader.Id, name), out var at))
			places[(shader.Id, name)] = at = GetShaderLocation(shader, name);
		// A location of -1 means that this shader has no such active uniform, so callers may set
		// names that only some shaders use.
		if (at >= 0)
			SetShaderValue(shader, at, value, type);
	}

	public void Set(Shader shader, string name, float value) => Set(shader, name, value, ShaderUniformDataType.Float);

	public void Set(Shader shader, string name, Vector2 value) => Set(shader, name, value, ShaderUniformDataType.Vec2);

	public void Set(Shader shader, string name, Vector3 value) => Set(shader, name, value, ShaderUniformDataType.Vec3);

	public void Set(Shader shader, string name, Vector4 value) => Set(shader, name, value, ShaderUniformDataType.Vec4);

	sealed class Uploaded
	{
		public Texture2D Texture;
		public int Version;
		public bool Solid;

		/// <summary>How many of the finest copies were left out.</summary>
		public int Coarser;

		/// <summary>The frame that last drew it.</summary>
		public int Used;

		/// <summary>
		/// The finaliser runs on the garbage collector's thread, where no graphics calls are
		/// possible, so it only queues the texture.
		/// </summary>
		~Uploaded() => Dropped.Enqueue(Texture);
	}

	/// <summary>Bytes that large pictures may take. Those that nobody has seen for longest go first; they are read again when needed.</summary>
	const long Room = 64 << 20;

	/// <summary>
	/// In pixels. Reloadable pictures of at least this size on the card count towards Room.
	/// </summary>
	const int Large = 512 * 512;

	/// <summary>From this height of the window on figures can be large.</summary>
	const int LargeWindow = 900;

	readonly List<WeakReference<Texture>> large = [];

	/// <summary>Pictures that nobody holds any more; only the drawing thread may free them.</summary>
	static readonly System.Collections.Concurrent.ConcurrentQueue<Texture2D> Dropped = [];

	public static void FreeDropped()
	{
		// Textures in the queue keep their memory on the card until this runs, so it has to be
		// called regularly.
		while (Dropped.TryDequeue(out var texture))
			UnloadTexture(texture);
	}

	/// <summary>The picture on the card, brought there or renewed when needed.</summary>
	public Texture2D Picture(Texture texture)
	{
		if (texture is RenderTexture target)
			return Target(target).Texture;
		// Worn pictures wider than 512 skip their finest copy in a low window: a 1024 × 1024
		// picture takes up 512 × 512 at a window height of 720.
		var coarser = texture.Worn && texture.Width > 512 && Engine.Screen.Height < LargeWindow ? 1 : 0;
		// A finer copy than needed is kept when the window shrinks. When it grows to 900 or more,
		// a copy with Coarser 1 exceeds the wanted 0 and is uploaded again.
		if (texture.Uploaded is Uploaded known && known.Version == texture.Version && known.Coarser <= coarser)
		{
			known.Used = Clock.FrameCount;
			return known.Texture;
		}

		var pixels = texture.Data;
		var made = texture.Mipmaps ? UploadWithSmaller(texture, pixels, coarser) : Upload(pixels, 0, texture.Width, texture.Height, 1);
		SetTextureFilter(made, texture.Sharp ? TextureFilter.Point : TextureFilter.Bilinear);
		SetTextureWrap(made, texture.Wrap ? TextureWrap.Repeat : TextureWrap.Clamp);
		// A replaced copy is freed through its finaliser. For Solid, each pixel is read as a
		// little-endian number with alpha in the top byte, so any value up to 0xFEFFFFFF has an
		// alpha below 255. Pictures with smaller copies aren't scanned and never count as solid.
		texture.Uploaded = new Uploaded
		{
			Texture = made, Version = texture.Version, Coarser = coarser, Used = Clock.FrameCount,
			Solid = !texture.Mipmaps && !MemoryMarshal.Cast<byte, uint>(pixels).ContainsAnyInRange(0u, 0xFEFFFFFFu),
		};
		// Must come after the upload and the scan for Solid, as both read the pixels.
		texture.ReleasePixels();
		if (texture.CanReload && made.Width * made.Height >= Large)
		{
			large.Add(new(texture));
			MakeRoom();
		}
		return made;
	}

	static Texture2D Upload(ReadOnlySpan<byte> pixels, int from, int width, int height, int copies)
	{
		// The pixels need to stay pinned only during this call, which copies them to the card. The
		// start is an offset in bytes.
		fixed (byte* p = pixels)
			return LoadTextureFromImage(new() { Data = p + from, Width = width, Height = height, Mipmaps = copies, Format = PixelFormat.UncompressedR8G8B8A8 });
	}

	Texture2D UploadWithSmaller(Texture texture, ReadOnlySpan<byte> pixels, int coarser)
	{
		var (width, height, from) = (texture.Width, texture.Height, 0);
		var length = Pictures.LengthWithSmaller(width, height);
		// Data shorter than the full chain lacks the smaller copies, so they are generated in a
		// new array.
		if (pixels.Length < length)
		{
			var all = new byte[length];
			pixels.CopyTo(all);
			Pictures.AddSmaller(all, width, height);
			pixels = all;
		}
		// Each step skips one copy of 4 bytes per pixel: from 1024 × 1024, the start moves by
		// 4,194,304 bytes and the size becomes 512 × 512.
		for (var i = 0; i < coarser; i++)
			(from, width, height) = (from + width * height * 4, width / 2, height / 2);
		// The number of copies down to 1 × 1: for 512 it is 1 + 9 = 10.
		return Upload(pixels, from, width, height, 1 + BitOperations.Log2((uint)Math.Max(width, height)));
	}

	void MakeRoom()
	{
		large.RemoveAll(static m => !m.TryGetTarget(out var t) || t.Uploaded == null);
		// A picture that was uploaded again is listed more than once, so duplicates must go before
		// the sizes are summed.
		var all = large.Select(static m => m.TryGetTarget(out var t) ? t : null!).Where(static t => t != null).Distinct().ToList();
		// 4 bytes per pixel, plus a third for the smaller copies: 1024 × 1024 gives 5,592,405
		// bytes, so twelve of these just fit into Room.
		static long Size(Texture t) => (long)((Uploaded)t.Uploaded!).Texture.Width * ((Uploaded)t.Uploaded).Texture.Height * 16 / 3;
		var taken = all.Sum(Size);
		foreach (var texture in all.OrderBy(static t => ((Uploaded)t.Uploaded!).Used))
		{
			var old = (Uploaded)texture.Uploaded!;
			// Pictures used in this frame or the last one stay, even if the total then exceeds
			// Room. The list is sorted by last use, so the rest are at least as recent.
			if (taken < Room || old.Used >= Clock.FrameCount - 1)
				break;
			taken -= Size(texture);
			texture.Uploaded = null;
			UnloadTexture(old.Texture);
			// The texture is already unloaded. Without this, the finaliser would queue it to be
			// freed a second time.
			GC.SuppressFinalize(old);
		}
	}

	/// <summary>Nothing shines through it.</summary>
	public bool IsSolid(Texture texture)
	{
		// Brings the copy up to date first, since Solid is only known after an upload. A render
		// texture holds another type in Uploaded, so the answer for it is false.
		Picture(texture);
		return texture.Uploaded is Uploaded { Solid: true };
	}

	public RenderTexture2D Target(RenderTexture texture)
	{
		if (texture.Uploaded is RenderTexture2D known && (known.Texture.Width, known.Texture.Height) == (texture.Width, texture.Height))
			return known;
		// A target of the wrong size is freed at once, and its contents aren't carried over to the
		// new one.
		if (texture.Uploaded is RenderTexture2D old)
			UnloadRenderTexture(old);
		var made = LoadRenderTexture(texture.Width, texture.Height);
		SetTextureFilter(made.Texture, TextureFilter.Bilinear);
		SetTextureWrap(made.Texture, TextureWrap.Clamp);
		texture.Uploaded = made;
		return made;
	}

	public Piece Upload(MeshPart part)
	{
		if (part.Uploaded is Piece known)
		{
			// A new version renews only the positions. Their number must not grow, because they
			// are written into the memory allocated at the first upload. Changes to normals,
			// indices or other data don't reach the card.
			if (known.Version != part.Version)
			{
				var corners = (Vector3*)known.Mesh.Vertices;
				for (var i = 0; i < part.Positions.Length; i++)
					corners[i] = GlbFile.Mirror(part.Positions[i]);
				UpdateMeshBuffer(known.Mesh, 0, corners, part.Positions.Length * sizeof(Vector3), 0);
				known.Version = part.Version;
			}
			return known;
		}
		// Mirroring reverses the winding of triangles, so the second and third corner swap: 0, 1,
		// 2 becomes 0, 2, 1. The clone leaves the part's own indices untouched.
		var indices = (ushort[])part.Indices.Clone();
		for (var i = 0; i + 2 < indices.Length; i += 3)
			(indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
		var mesh = new Raylib_cs.Mesh
		{
			VertexCount = part.Positions.Length,
			TriangleCount = indices.Length / 3,
			Vertices = (float*)Copy(part.Positions.Select(GlbFile.Mirror).ToArray()),
			Normals = (float*)Copy(part.Normals.Length == 0 ? new Vector3[part.Positions.Length] : part.Normals.Select(GlbFile.Mirror).ToArray()),
			TexCoords = (float*)Copy(part.Uv.Length == 0 ? new Vector2[part.Positions.Length] : part.Uv),
			Colors = part.Colours == null ? null : Copy(part.Colours),
			Indices = Copy(indices),
			BoneIds = part.Joints == null ? null : Copy(part.Joints),
			BoneWeights = part.Weights == null ? null : Copy(part.Weights),
		};
		// Parts that have already changed before their first upload get dynamic buffers.
		UploadMesh(ref mesh, part.Version > 0);
		var piece = new Piece { Mesh = mesh, Version = part.Version, Kind = KindOf(part.Material) };
		part.Uploaded = piece;
		return piece;
	}

	static Kind KindOf(string material) => material switch
	{
		"ground" => Kind.Ground,
		"track" => Kind.Track,
		"lines" => Kind.Lines,
		"frame" => Kind.Frame,
		"net" => Kind.Net,
		"wire" => Kind.Wire,
		"flag" => Kind.Flag,
		_ => Kind.Solid,
	};

	/// <summary>
	/// The mesh keeps bare pointers, and the garbage collector may move managed arrays, hence the
	/// unmanaged copy.
	/// </summary>
	static T* Copy<T>(T[] values) where T : unmanaged
	{
		var p = (T*)NativeMemory.Alloc((nuint)(values.Length * sizeof(T)));
		values.CopyTo(new Span<T>(p, values.Length));
		return p;
	}

	/// <summary>Draws one mesh part where the scene has it.</summary>
	/// <param name="maps">colour, then up to three further layers</param>
	public void Draw(Piece piece, Shader shader, Matrix4x4 at, Colour colour, ReadOnlySpan<Texture2D> maps)
	{
		// All calls share one material, so all four maps are set each time; otherwise, layers of
		// the previous piece would remain.
		material.Shader = shader;
		for (var i = 0; i < 4; i++)
			material.Maps[i].Texture = i < maps.Length ? maps[i] : i == 0 ? White : Clear;
		material.Maps[0].Color = new((byte)(Math.Clamp(colour.R, 0, 1) * 255), (byte)(Math.Clamp(colour.G, 0, 1) * 255), (byte)(Math.Clamp(colour.B, 0, 1) * 255), (byte)(Math.Clamp(colour.A, 0, 1) * 255));
		// The engine's matrices keep the translation in the last row, raylib's in the last column.
		DrawMesh(piece.Mesh, material, Matrix4x4.Transpose(at));
	}

	/// <summary>Draws a part in its skeleton's pose.</summary>
	public void Draw(Piece piece, Shader shader, SkinnedRenderer renderer, Colour colour, ReadOnlySpan<Texture2D> maps)
	{
		// Bones from the 41st on aren't passed to the shader.
		var count = Math.Min(renderer.InverseBind.Length, 40);
		renderer.Skin(work);
		for (var i = 0; i < count; i++)
			bones[i] = Matrix4x4.Transpose(GlbFile.Mirror(work[i]));
		piece.Mesh.BoneMatrices = bones;
		piece.Mesh.BoneCount = count;
		// The bone matrices already place the figure, so the part itself isn't moved.
		Draw(piece, shader, Matrix4x4.Identity, colour, maps);
	}
}
