using System.Numerics;

namespace Engine;

/// <summary>The window's size in pixels. Points on it count from the lower left corner.</summary>
public static class Screen
{
	public static int Width { get; private set; } = 1280;

	public static int Height { get; private set; } = 720;

	/// <summary>Share of the pixels, along each side, that scenes are drawn with; the canvas is always sharp.</summary>
	public static float RenderScale { get; set; } = 1;

	/// <summary>The better of the two ways to draw scenes: smooth edges, and a shadow from every lamp.</summary>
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
