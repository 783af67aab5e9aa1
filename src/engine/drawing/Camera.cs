using System.Numerics;

namespace Engine;

/// <summary>Looks along its node's +z. Several can be on at once; the lower depth draws first.</summary>
public sealed class Camera : Component
{
	/// <summary>Degrees from the picture's lower to its upper edge.</summary>
	public float FieldOfView { get; set; } = 38;

	/// <summary>Half of what it sees from bottom to top, in units; 0 for a camera with perspective.</summary>
	public float OrthographicSize { get; set; }

	public float Near { get; set; } = 0.1f;

	public float Far { get; set; } = 300;

	public float Depth { get; set; }

	/// <summary>The layers it draws; null for all.</summary>
	public HashSet<string>? Layers { get; set; }

	/// <summary>Draws into this instead of the window.</summary>
	public RenderTexture? Target { get; set; }

	/// <summary>How strongly its picture is blurred, from 0 to 1. A blurred picture has no shadows.</summary>
	public float Blur { get; set; }

	/// <summary>Only people and things near by are sharp; the stadium behind them is soft.</summary>
	public bool BlursStadium { get; set; }

	public float Aspect => Target is { } t ? (float)t.Width / t.Height : (float)Screen.Width / Screen.Height;

	Vector2 Pixels => Target?.Size ?? Screen.Size;

	public bool Sees(string layer) => Layers == null || Layers.Contains(layer);

	/// <summary>From the world to the camera's own space: x right, y up, z away from the eye.</summary>
	public Matrix4x4 View => ViewFrom(Node.Position, Node.Rotation);

	/// <summary>The same from where it is shown in this frame.</summary>
	public Matrix4x4 ShownView => ViewFrom(Node.InterpolatedPosition, Node.InterpolatedRotation);

	static Matrix4x4 ViewFrom(Vector3 position, Quaternion rotation) => Matrix4x4.CreateTranslation(-position) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(rotation));

	/// <summary>From its own space to the cube from -1 to 1 that holds what it sees.</summary>
	public Matrix4x4 Projection
	{
		get
		{
			var (half, deep) = (HalfAt(1), Far - Near);
			return OrthographicSize > 0
				? new(1 / half.X, 0, 0, 0, 0, 1 / half.Y, 0, 0, 0, 0, 2 / deep, 0, 0, 0, -(Far + Near) / deep, 1)
				: new(1 / half.X, 0, 0, 0, 0, 1 / half.Y, 0, 0, 0, 0, (Far + Near) / deep, 1, 0, 0, -2 * Far * Near / deep, 0);
		}
	}

	Vector2 HalfAt(float depth)
	{
		var half = OrthographicSize > 0 ? OrthographicSize : depth * MathF.Tan(FieldOfView * MathF.PI / 360);
		return new(half * Aspect, half);
	}

	/// <summary>Pixels from the lower left, and in z the distance along the view; negative behind the camera.</summary>
	public Vector3 WorldToScreen(Vector3 world)
	{
		var p = Vector3.Transform(world, View);
		var half = HalfAt(MathF.Abs(p.Z) < 1e-6f ? 1e-6f : p.Z);
		return new((p.X / half.X + 1) / 2 * Pixels.X, (p.Y / half.Y + 1) / 2 * Pixels.Y, p.Z);
	}

	/// <param name="screen">pixels from the lower left, and the distance along the view</param>
	public Vector3 ScreenToWorld(Vector3 screen)
	{
		var half = HalfAt(screen.Z);
		var local = new Vector3((screen.X / Pixels.X * 2 - 1) * half.X, (screen.Y / Pixels.Y * 2 - 1) * half.Y, screen.Z);
		return Node.Position + Vector3.Transform(local, Node.Rotation);
	}

	public Ray ScreenRay(Vector2 screen)
	{
		if (OrthographicSize > 0)
			return new(ScreenToWorld(new(screen, 0)), Node.Forward);
		return new(Node.Position, Vector3.Normalize(ScreenToWorld(new(screen, 1)) - Node.Position));
	}
}
