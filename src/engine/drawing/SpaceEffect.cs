using System.Numerics;

namespace Engine;

/// <summary>
/// Base class for effects that consist of many <see cref="SpaceQuad"/>s. They are drawn after all solid objects and have no shadows.
/// </summary>
public abstract class SpaceEffect : Component
{
	static readonly List<SpaceQuad> quads = [];
	static readonly List<SpaceEffect> effects = [];

	/// <summary>Adds the quads that a camera sees.</summary>
	protected abstract void Paint(Camera camera, List<SpaceQuad> into);

	/// <summary>
	/// Collects the quads of all effects for one camera. Normal quads come before additive ones, and both are sorted from back to front.
	/// Each call reuses the same list.
	/// </summary>
	public static List<SpaceQuad> PaintAll(Camera camera)
	{
		quads.Clear();
		World.Collect(effects);
		foreach (var effect in effects)
			if (effect.Active && camera.Sees(effect.Node.Layer))
				effect.Paint(camera, quads);
		(eye, view) = (camera.Node.Position, camera.Node.Forward);
		quads.Sort(static (a, b) => a.Add != b.Add ? a.Add.CompareTo(b.Add) : Depth(b).CompareTo(Depth(a)));
		return quads;
	}

	static Vector3 eye, view;

	static float Depth(in SpaceQuad q) => Vector3.Dot(q.LowerLeft + q.UpperRight - 2 * eye, view);
}
