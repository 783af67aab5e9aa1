using System.Numerics;

namespace Engine;

/// <summary>Base class for visual effects in the 3D scene, such as particles and trails. They consist of transparent quads.</summary>
public abstract class SceneEffect : Component
{
	static readonly List<SceneQuad> quads = [];
	static readonly List<SceneEffect> effects = [];

	/// <summary>Adds the quads that a camera sees.</summary>
	protected abstract void Paint(Camera camera, List<SceneQuad> into);

	/// <summary>Returns the quads of all effects that a camera sees, in drawing order. The list is only valid until the next call.</summary>
	public static List<SceneQuad> PaintAll(Camera camera)
	{
		quads.Clear();
		World.Collect(effects);
		foreach (var effect in effects)
			if (effect.Active && camera.Sees(effect.Node.Layer))
				effect.Paint(camera, quads);
		(cameraPosition, viewDirection) = (camera.Node.Position, camera.Node.Forward);
		quads.Sort(static (a, b) => a.IsAdditive != b.IsAdditive ? a.IsAdditive.CompareTo(b.IsAdditive) : Depth(b).CompareTo(Depth(a)));
		return quads;
	}

	static Vector3 cameraPosition, viewDirection;

	static float Depth(in SceneQuad q) => Vector3.Dot(q.LowerLeft + q.UpperRight - 2 * cameraPosition, viewDirection);
}
