using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Something to draw on: the window, a picture, or a sheet of several samples a pixel that is copied to one of those.</summary>
sealed class Surface(Surface.Sort sort)
{
	public enum Sort { Window, Picture, Smooth }

	const int Samples = 4;
	const uint Rgba8 = 0x8058, Depth24 = 0x81A6;

	RenderTexture2D made;
	uint colours;

	/// <summary>What is drawn on. A smooth sheet may be larger: many use it in turn.</summary>
	public Area Whole { get; private set; }

	public bool Smooth => sort == Sort.Smooth;

	public Texture2D Picture => made.Texture;

	/// <summary>What it holds is lost when it has to be made anew.</summary>
	public Surface Sized(int width, int height)
	{
		Whole = new(0, 0, width = Math.Max(1, width), height = Math.Max(1, height));
		var (wide, high) = (made.Texture.Width, made.Texture.Height);
		if (sort == Sort.Picture && (wide, high) != (width, height))
			MakePicture(width, height);
		else if (Smooth && (wide < width || high < height))
			MakeSheet(Math.Max(wide, width), Math.Max(high, height));
		return this;
	}

	public Surface SizedAs(Surface other) => Sized(other.Whole.Width, other.Whole.Height);

	void MakePicture(int width, int height)
	{
		Free();
		made = LoadRenderTexture(width, height);
		SetTextureFilter(made.Texture, TextureFilter.Bilinear);
		SetTextureWrap(made.Texture, TextureWrap.Clamp);
		Begin();
		Clear(Color.Blank);
	}

	void MakeSheet(int width, int height)
	{
		Free();
		(made.Id, made.Texture.Width, made.Texture.Height) = (Rlgl.LoadFramebuffer(), width, height);
		colours = Gl.MakeBuffer(Samples, Rgba8, width, height);
		Rlgl.FramebufferAttach(made.Id, colours, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Renderbuffer, 0);
		Rlgl.FramebufferAttach(made.Id, Gl.MakeBuffer(Samples, Depth24, width, height), FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
	}

	public void Begin() => Begin(Whole);

	/// <summary>All drawing goes here from now on, and touches only this area.</summary>
	public void Begin(Area area)
	{
		Rlgl.EnableFramebuffer(made.Id);
		Rlgl.Viewport(0, 0, Whole.Width, Whole.Height);
		if (area == Whole)
			Rlgl.DisableScissorTest();
		else
		{
			Rlgl.EnableScissorTest();
			Rlgl.Scissor(area.Left, area.Bottom, area.Width, area.Height);
		}
	}

	/// <summary>Colour and depth of the area that was begun.</summary>
	public static void Clear(Color colour)
	{
		Rlgl.EnableDepthMask();
		ClearBackground(colour);
	}

	public static void ClearDepth()
	{
		Rlgl.EnableDepthMask();
		Gl.Clear(Gl.DepthBit);
	}

	public void CopyTo(Surface other, Area area)
	{
		Rlgl.DisableScissorTest();
		Rlgl.BindFramebuffer(Gl.ReadFrom, made.Id);
		Rlgl.BindFramebuffer(Gl.DrawTo, other.made.Id);
		Gl.Copy(area);
	}

	public void Free()
	{
		// The depth goes with it.
		if (made.Id != 0)
			UnloadRenderTexture(made);
		if (colours != 0)
			Gl.FreeBuffer(colours);
		(made, colours) = (default, 0);
	}
}
