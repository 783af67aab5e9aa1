using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>The position and matrices of a camera in the current frame.</summary>
readonly struct CameraView
{
	public readonly Camera Camera;
	public readonly Vector3 Position;
	public readonly Matrix4x4 View, Projection, ViewProjection;
	public readonly PixelRect FullArea;

	public CameraView(Camera camera, PixelRect fullArea)
	{
		(Camera, Position, FullArea) = (camera, camera.Node.InterpolatedPosition, fullArea);
		(View, Projection) = (camera.ShownView, camera.Projection);
		ViewProjection = View * Projection;
	}

	/// <summary>Whether the camera sees the layer with the stadium, the spectators and the sky.</summary>
	public bool SeesStadium => Camera.Sees("Default");

	/// <summary>Returns the height of a one-metre object at this position on the screen, in pixels.</summary>
	public float ScaleAt(Vector3 position) => Projection.M22 * FullArea.Height / 2 / Vector3.Distance(position, Position);

	/// <summary>Whether a bounding box may be visible to the camera.</summary>
	public bool Sees(Bounds box)
	{
		var sharedOutside = ~0;
		for (var i = 0; i < 8 && sharedOutside != 0; i++)
		{
			var p = Vector4.Transform(box.Corner(i), ViewProjection);
			sharedOutside &= (p.X < -p.W ? 1 : 0) | (p.X > p.W ? 2 : 0)
				| (p.Y < -p.W ? 4 : 0) | (p.Y > p.W ? 8 : 0)
				| (p.Z < -p.W ? 16 : 0) | (p.Z > p.W ? 32 : 0);
		}
		return sharedOutside == 0 && !box.Empty;
	}

	/// <summary>
	/// Returns the area of the screen that contains a bounding box. If the box extends behind the camera, returns the whole screen.
	/// </summary>
	public PixelRect AreaOf(Bounds box)
	{
		if (!Sees(box))
			return default;
		Vector2 low = Vector2.One, high = -Vector2.One, half = new Vector2(FullArea.Width, FullArea.Height) / 2;
		for (var i = 0; i < 8; i++)
		{
			var p = Vector4.Transform(box.Corner(i), ViewProjection);
			if (p.W < 0.01f)
				return FullArea;
			(low, high) = (Vector2.Min(low, p.AsVector2() / p.W), Vector2.Max(high, p.AsVector2() / p.W));
		}
		(low, high) = (low * half + half, high * half + half);
		return new PixelRect((int)low.X, (int)low.Y, (int)high.X + 1, (int)high.Y + 1).Inflate(1).Intersect(FullArea);
	}
}
