using System.Numerics;

namespace Engine;

/// <summary>The size of the window in pixels. Screen positions start at the lower left corner.</summary>
public static class Screen
{
	public static int Width { get; private set; } = 1280;

	public static int Height { get; private set; } = 720;

	/// <summary>
	/// The resolution at which the 3D scene is drawn, relative to the window. The user interface is always drawn at full resolution.
	/// </summary>
	public static float RenderScale { get; set; } = 1;

	/// <summary>Whether the 3D scene is drawn with antialiasing and a shadow for each floodlight.</summary>
	public static bool HighQuality { get; set; } = true;

	public static event Action? Resized;

	public static Vector2 Size => new(Width, Height);

	public static void SetSize(int width, int height)
	{
		if (width <= 0 || height <= 0 || (width, height) == (Width, Height))
			return;
		(Width, Height) = (width, height);
		Resized?.Invoke();
	}
}
