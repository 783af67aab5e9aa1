namespace Engine;

/// <summary>Asks which colliders a ray meets.</summary>
public static class RayCast
{
	static readonly List<Collider> colliders = [];

	/// <summary>Every hit, nearest first.</summary>
	/// <param name="layer">only colliders on this layer; null for all</param>
	public static List<RayHit> All(Ray ray, float length = 1000, string? layer = null)
	{
		List<RayHit> hits = [];
		World.Collect(colliders);
		foreach (var collider in colliders)
			if (collider.Active && (layer == null || collider.Node.Layer == layer) && collider.Hit(ray, out var distance, out var normal) && distance <= length)
				hits.Add(new(collider.Node, ray.At(distance), normal, distance));
		hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
		return hits;
	}

	public static RayHit? First(Ray ray, float length = 1000, string? layer = null) => All(ray, length, layer) is [var hit, ..] ? hit : null;
}
