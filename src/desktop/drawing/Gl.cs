using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>OpenGL functions that Raylib doesn't expose. Only use them while a window is open.</summary>
static unsafe class Gl
{
	public const uint ReadFramebuffer = 0x8CA8, DrawFramebuffer = 0x8CA9;

	const uint Renderbuffer = 0x8D41, Renderer = 0x1F01, AlphaToCoverage = 0x809E, DepthClamp = 0x864F, Nearest = 0x2600,
		ColorBufferBit = 0x4000, DepthBufferBit = 0x100, Texture2DTarget = 0xDE1;

	static readonly nint library = NativeLibrary.Load(Raylib.NativeLibName, typeof(Raylib).Assembly, null);

	static readonly delegate* unmanaged<void> flush = (delegate* unmanaged<void>)GetProcAddress("glFlush");

	static readonly delegate* unmanaged<uint, void> clear = (delegate* unmanaged<uint, void>)GetProcAddress("glClear"),
		enable = (delegate* unmanaged<uint, void>)GetProcAddress("glEnable"),
		disable = (delegate* unmanaged<uint, void>)GetProcAddress("glDisable");

	static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> blitFramebuffer =
		(delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)GetProcAddress("glBlitFramebuffer");

	static readonly delegate* unmanaged<uint, int, int, int, int, int, uint, uint, byte*, void> texImage2D =
		(delegate* unmanaged<uint, int, int, int, int, int, uint, uint, byte*, void>)GetProcAddress("glTexImage2D");

	// Returns the address of an OpenGL function. If Raylib doesn't export it, asks GLFW.
	public static nint GetProcAddress(string name)
	{
		if (NativeLibrary.TryGetExport(library, "glad_" + name, out var entry))
			return *(nint*)entry;
		fixed (byte* text = System.Text.Encoding.ASCII.GetBytes(name + '\0'))
			return ((delegate* unmanaged<byte*, nint>)NativeLibrary.GetExport(library, "glfwGetProcAddress"))(text);
	}

	/// <summary>Whether the game uses software rendering. This is the case if the computer has no graphics card.</summary>
	public static bool IsSoftwareRenderer =>
		Marshal.PtrToStringUTF8(((delegate* unmanaged<uint, nint>)GetProcAddress("glGetString"))(Renderer)) is { } name
		&& (name.Contains("llvmpipe") || name.Contains("softpipe") || name.Contains("Software"));

	/// <summary>Makes the driver process all queued drawing commands immediately.</summary>
	public static void Flush() => flush();

	public static void ClearDepth() => clear(DepthBufferBit);

	/// <summary>Turns alpha-to-coverage on or off. It smooths the edges of transparent textures on multisampled surfaces.</summary>
	public static void SetAlphaToCoverage(bool on) => (on ? enable : disable)(AlphaToCoverage);

	/// <summary>
	/// Turns depth clamping on or off. While it's on, objects between the camera and the near plane are drawn instead of being clipped.
	/// </summary>
	public static void SetDepthClamp(bool on) => (on ? enable : disable)(DepthClamp);

	/// <summary>Copies colours from the bound read framebuffer to the bound draw framebuffer. Multisampled pixels are averaged.</summary>
	public static void BlitFramebuffer(PixelRect from, PixelRect to) =>
		blitFramebuffer(from.Left, from.Bottom, from.Right, from.Top, to.Left, to.Bottom, to.Right, to.Top, ColorBufferBit, Nearest);

	/// <summary>
	/// Creates a texture with mipmaps. Raylib's own function is slower, because the driver first allocates a texture without mipmaps and has
	/// to copy it later.
	/// </summary>
	public static Texture2D CreateTexture(byte* pixels, int width, int height, int mipmapCount, PixelFormat format)
	{
		byte* emptyPixel = stackalloc byte[4];
		var texture = Raylib.LoadTextureFromImage(new() { Data = emptyPixel, Width = 1, Height = 1, Mipmaps = 1, Format = format });
		(texture.Width, texture.Height, texture.Mipmaps) = (width, height, mipmapCount);
		Raylib.SetTextureFilter(texture, TextureFilter.Trilinear);
		uint internalFormat, dataFormat, dataType;
		Rlgl.GetGlTextureFormats(format, &internalFormat, &dataFormat, &dataType);
		Rlgl.EnableTexture(texture.Id);
		for (var i = 0; i < mipmapCount; i++)
		{
			texImage2D(Texture2DTarget, i, (int)internalFormat, width, height, 0, dataFormat, dataType, pixels);
			pixels += Raylib.GetPixelDataSize(width, height, format);
			(width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
		}
		Rlgl.DisableTexture();
		return texture;
	}

	/// <summary>Lets the driver free the memory that it only needs to compile shaders. With software rendering, this is 6 MB.</summary>
	public static void ReleaseCompiler()
	{
		if (GetProcAddress("glReleaseShaderCompiler") is not 0 and var release)
			((delegate* unmanaged<void>)release)();
	}

	public static uint CreateRenderbuffer(int samples, uint format, int width, int height)
	{
		uint id;
		((delegate* unmanaged<int, uint*, void>)GetProcAddress("glGenRenderbuffers"))(1, &id);
		((delegate* unmanaged<uint, uint, void>)GetProcAddress("glBindRenderbuffer"))(Renderbuffer, id);
		var renderbufferStorage = (delegate* unmanaged<uint, int, uint, int, int, void>)GetProcAddress("glRenderbufferStorageMultisample");
		renderbufferStorage(Renderbuffer, samples, format, width, height);
		return id;
	}

	public static void DeleteRenderbuffer(uint id) =>
		((delegate* unmanaged<int, uint*, void>)GetProcAddress("glDeleteRenderbuffers"))(1, &id);
}
