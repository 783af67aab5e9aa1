namespace Engine;

/// <summary>Finds the colliders that a ray hits.</summary>
public static class RayCast
{
	static readonly List<Collider> colliders = [];
	static readonly List<RayHit> hits = [];

	/// <summary>Returns all colliders that a ray hits, sorted by distance.</summary>
	/// <param name="layer">The layer whose colliders are tested, or null for all layers</param>
	public static List<RayHit> All(Ray ray, float length = 1000, string? layer = null) => [.. Find(ray, length, layer)];

	public static RayHit? First(Ray ray, float length = 1000, string? layer = null) => Find(ray, length, layer) is [var hit, ..] ? hit : null;

	// Reuse the same list for each call, because some callers cast rays in every frame.
	static List<RayHit> Find(Ray ray, float length, string? layer)
	{
		hits.Clear();
		World.Collect(colliders);
		foreach (var collider in colliders)
			if (collider.Active && (layer == null || collider.Node.Layer == layer)
				&& collider.Hit(ray, out var distance, out var normal) && distance <= length)
				hits.Add(new(collider.Node, ray.At(distance), normal, distance));
		hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
		return hits;
	}
}
