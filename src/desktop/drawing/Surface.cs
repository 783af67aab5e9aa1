using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>A drawing target: the window, a texture, or a multisampled buffer that is copied to the window or a texture.</summary>
sealed class Surface(Surface.Format format)
{
	public enum Format
	{
		Window,
		Texture,

		/// <summary>A texture without a depth buffer, for copying and 2D drawing.</summary>
		ColourOnly,
		Multisampled,
	}

	/// <summary>The width of a multisampled buffer is rounded up to a multiple of this value, in pixels.</summary>
	public const int BufferWidthStep = 640;

	/// <summary>The height of a multisampled buffer is rounded up to a multiple of this value, in pixels.</summary>
	const int BufferHeightStep = 64;

	const int Samples = 4;
	const uint Rgba8 = 0x8058, Depth24 = 0x81A6;

	RenderTexture2D framebuffer;
	uint colourBuffer;
	bool hasFence;

	/// <summary>
	/// The size of the complete image. A multisampled buffer can be smaller, because software rendering only antialiases parts of the image.
	/// </summary>
	public PixelRect FullArea { get; private set; }

	public bool IsMultisampled => format == Format.Multisampled;

	/// <summary>The surface's texture, to read its size or change its filter. To draw it, use <see cref="GetTexture"/>.</summary>
	public Texture2D Texture => framebuffer.Texture;

	/// <summary>Returns the surface's texture, so that it can be drawn on another surface.</summary>
	public Texture2D GetTexture()
	{
		if (!hasFence)
			Fences.KeepCurrentFence();
		hasFence = true;
		return framebuffer.Texture;
	}

	/// <summary>Resizes the surface. If the size of a texture changes, its content is lost.</summary>
	public Surface Resize(int width, int height)
	{
		FullArea = new(0, 0, Math.Max(1, width), Math.Max(1, height));
		if (format is Format.Texture or Format.ColourOnly
			&& (framebuffer.Texture.Width, framebuffer.Texture.Height) != (FullArea.Width, FullArea.Height))
			CreateTexture(FullArea.Width, FullArea.Height);
		return this;
	}

	public Surface ResizeLike(Surface other) => Resize(other.FullArea.Width, other.FullArea.Height);

	void CreateTexture(int width, int height)
	{
		Free();
		framebuffer = format == Format.Texture ? LoadRenderTexture(width, height) : CreateColourOnly(width, height);
		SetTextureFilter(framebuffer.Texture, TextureFilter.Bilinear);
		SetTextureWrap(framebuffer.Texture, TextureWrap.Clamp);
		Begin();
		Clear(Color.Blank);
	}

	static RenderTexture2D CreateColourOnly(int width, int height)
	{
		RenderTexture2D target = new()
		{
			Id = Rlgl.LoadFramebuffer(),
			Texture = LoadTextureFromImage(new() { Width = width, Height = height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 })
		};
		Rlgl.FramebufferAttach(target.Id, target.Texture.Id, FramebufferAttachType.ColorChannel0,
			FramebufferAttachTextureType.Texture2D, 0);
		return target;
	}

	void CreateMultisampled(int width, int height)
	{
		Free();
		(framebuffer.Id, framebuffer.Texture.Width, framebuffer.Texture.Height) = (Rlgl.LoadFramebuffer(), width, height);
		colourBuffer = Gl.CreateRenderbuffer(Samples, Rgba8, width, height);
		Rlgl.FramebufferAttach(framebuffer.Id, colourBuffer, FramebufferAttachType.ColorChannel0,
			FramebufferAttachTextureType.Renderbuffer, 0);
		Rlgl.FramebufferAttach(framebuffer.Id, Gl.CreateRenderbuffer(Samples, Depth24, width, height), FramebufferAttachType.Depth,
			FramebufferAttachTextureType.Renderbuffer, 0);
	}

	public void Begin() => Begin(FullArea);

	/// <summary>Selects this surface as the drawing target, and limits drawing to an area of the image.</summary>
	/// <param name="bufferPosition">
	/// Where a multisampled surface stores the area: the position of the area's lower left corner. A multisampled surface can be smaller than
	/// the image, so several areas share it. Ignored for other surfaces
	/// </param>
	public void Begin(PixelRect area, (int Left, int Bottom) bufferPosition = default)
	{
		var bufferArea = ToBufferArea(area, bufferPosition);
		if (IsMultisampled)
			Reserve(bufferArea.Right, bufferArea.Top);
		Fences.SwitchTo(framebuffer.Id);
		hasFence = false;
		Rlgl.EnableFramebuffer(framebuffer.Id);
		Rlgl.Viewport(bufferArea.Left - area.Left, bufferArea.Bottom - area.Bottom, FullArea.Width, FullArea.Height);
		if (area == FullArea && !IsMultisampled)
			Rlgl.DisableScissorTest();
		else
		{
			Rlgl.EnableScissorTest();
			Rlgl.Scissor(bufferArea.Left, bufferArea.Bottom, bufferArea.Width, bufferArea.Height);
		}
	}

	PixelRect ToBufferArea(PixelRect area, (int Left, int Bottom) bufferPosition) => IsMultisampled ? area.MoveTo(bufferPosition) : area;

	/// <summary>
	/// Enlarges a multisampled buffer if it's too small. The buffer's content is lost and the current frame is delayed, so the buffer grows in
	/// large steps.
	/// </summary>
	public void Reserve(int width, int height)
	{
		if (framebuffer.Texture.Width < width || framebuffer.Texture.Height < height)
			CreateMultisampled(Math.Max(framebuffer.Texture.Width, (width + BufferWidthStep - 1) / BufferWidthStep * BufferWidthStep),
				Math.Max(framebuffer.Texture.Height, (height + BufferHeightStep - 1) / BufferHeightStep * BufferHeightStep));
	}

	/// <summary>Clears the colours and the depth of the area that was selected with Begin.</summary>
	public static void Clear(Color colour)
	{
		Rlgl.EnableDepthMask();
		ClearBackground(colour);
	}

	/// <summary>Clears only the depth buffer, so that everything drawn next appears in front of the existing image.</summary>
	public static void ClearDepth()
	{
		Rlgl.EnableDepthMask();
		Gl.ClearDepth();
	}

	/// <summary>Copies the colours of an area to another surface. Afterwards, call Begin before drawing again.</summary>
	public void CopyTo(Surface other, PixelRect area, (int Left, int Bottom) bufferPosition = default)
	{
		Rlgl.DisableScissorTest();
		Fences.SwitchTo(other.framebuffer.Id);
		other.hasFence = false;
		Rlgl.BindFramebuffer(Gl.ReadFramebuffer, framebuffer.Id);
		Rlgl.BindFramebuffer(Gl.DrawFramebuffer, other.framebuffer.Id);
		Gl.BlitFramebuffer(ToBufferArea(area, bufferPosition), area);
		Fences.KeepCurrentFence();
	}

	public void Free()
	{
		// A new surface may reuse the id of this one.
		Fences.SwitchTo(0);
		// This also frees the depth buffer.
		if (framebuffer.Id != 0)
			UnloadRenderTexture(framebuffer);
		if (colourBuffer != 0)
			Gl.DeleteRenderbuffer(colourBuffer);
		(framebuffer, colourBuffer) = (default, 0);
	}
}
