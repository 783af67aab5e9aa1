using System.Numerics;

namespace Engine;

/// <summary>
/// A camera that looks along the positive z axis of its node. If several cameras are active, those with a lower depth are drawn first.
/// </summary>
public sealed class Camera : Component
{
	/// <summary>The vertical field of view, in degrees.</summary>
	public float FieldOfView { get; set; } = 38;

	/// <summary>For an orthographic camera, half the height of the visible area, in scene units. 0 selects a perspective camera.</summary>
	public float OrthographicSize { get; set; }

	public float Near { get; set; } = 0.1f;

	public float Far { get; set; } = 300;

	public float Depth { get; set; }

	/// <summary>The layers that the camera draws, or null for all layers.</summary>
	public HashSet<string>? Layers { get; set; }

	/// <summary>The texture that the camera draws to, or null for the window.</summary>
	public RenderTexture? Target { get; set; }

	/// <summary>How strongly the camera's image is blurred, from 0 to 1. Blurred images are drawn without shadows.</summary>
	public float Blur { get; set; }

	/// <summary>Whether the stadium is blurred behind the players.</summary>
	public bool BlursStadium { get; set; }

	public float Aspect => Target is { } t ? (float)t.Width / t.Height : (float)Screen.Width / Screen.Height;

	Vector2 Pixels => Target?.Size ?? Screen.Size;

	public bool Sees(string layer) => Layers == null || Layers.Contains(layer);

	/// <summary>
	/// The matrix that converts world coordinates to camera coordinates. In camera coordinates, x points right, y up, and z away from the
	/// camera.
	/// </summary>
	public Matrix4x4 View => ViewFrom(Node.Position, Node.Rotation);

	/// <summary>The view matrix for drawing, at the camera's interpolated position.</summary>
	public Matrix4x4 ShownView => ViewFrom(Node.InterpolatedPosition, Node.InterpolatedRotation);

	static Matrix4x4 ViewFrom(Vector3 position, Quaternion rotation) =>
		Matrix4x4.CreateTranslation(-position) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(rotation));

	/// <summary>
	/// The matrix that converts camera coordinates to clip space. After the perspective division, visible points are between -1 and 1 on each
	/// axis.
	/// </summary>
	public Matrix4x4 Projection
	{
		get
		{
			var (halfSize, depthRange) = (HalfSizeAt(1), Far - Near);
			return OrthographicSize > 0
				? new(1 / halfSize.X, 0, 0, 0, 0, 1 / halfSize.Y, 0, 0, 0, 0, 2 / depthRange, 0, 0, 0, -(Far + Near) / depthRange, 1)
				: new(1 / halfSize.X, 0, 0, 0, 0, 1 / halfSize.Y, 0, 0, 0, 0, (Far + Near) / depthRange, 1, 0, 0,
					-2 * Far * Near / depthRange, 0);
		}
	}

	Vector2 HalfSizeAt(float depth)
	{
		var halfHeight = OrthographicSize > 0 ? OrthographicSize : depth * MathF.Tan(FieldOfView * MathF.PI / 360);
		return new(halfHeight * Aspect, halfHeight);
	}

	/// <summary>
	/// Converts world coordinates to a screen position, in pixels from the lower left corner. The z value is the distance from the camera,
	/// which is negative for points behind the camera.
	/// </summary>
	public Vector3 WorldToScreen(Vector3 world)
	{
		var p = Vector3.Transform(world, View);
		var halfSize = HalfSizeAt(MathF.Abs(p.Z) < 1e-6f ? 1e-6f : p.Z);
		return new((p.X / halfSize.X + 1) / 2 * Pixels.X, (p.Y / halfSize.Y + 1) / 2 * Pixels.Y, p.Z);
	}

	/// <summary>Converts a position on the screen to world coordinates.</summary>
	/// <param name="screen">The screen position in pixels from the lower left corner, with the distance from the camera as the z value</param>
	public Vector3 ScreenToWorld(Vector3 screen)
	{
		var halfSize = HalfSizeAt(screen.Z);
		var local = new Vector3((screen.X / Pixels.X * 2 - 1) * halfSize.X, (screen.Y / Pixels.Y * 2 - 1) * halfSize.Y, screen.Z);
		return Node.Position + Vector3.Transform(local, Node.Rotation);
	}

	public Ray ScreenRay(Vector2 screen)
	{
		if (OrthographicSize > 0)
			return new(ScreenToWorld(new(screen, 0)), Node.Forward);
		return new(Node.Position, Vector3.Normalize(ScreenToWorld(new(screen, 1)) - Node.Position));
	}
}
