using System.Numerics;

namespace Engine;

/// <summary>Something made of many <see cref="SpaceQuad"/>s. They are drawn after all solid things and throw no shadow.</summary>
public abstract class SpaceEffect : Component
{
	static readonly List<SpaceQuad> quads = [];
	static readonly List<SpaceEffect> effects = [];

	/// <summary>Adds what a camera sees of it.</summary>
	protected abstract void Paint(Camera camera, List<SpaceQuad> into);

	/// <summary>Everything for one camera: first what covers, then what adds light, each from far to near. The list is filled anew by each call.</summary>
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
