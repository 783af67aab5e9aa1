using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Converts between pitch coordinates and world coordinates, and provides helpers to search and animate nodes. In pitch coordinates, x
/// points towards the goal, z points up, and lengths are in centimetres.
/// </summary>
public static class CoordinateSysExt
{
	public static Vector3 ToEngineVector3(Vector3 v) => new Vector3(-v.Y, v.Z, v.X) / Constants.COORDINATE_SCALE;

	public static Vector3 ToMyVector3(Vector3 v) => new Vector3(v.Z, -v.X, v.Y) * Constants.COORDINATE_SCALE;

	/// <summary>Returns the position of a node in pitch coordinates.</summary>
	public static Vector3 GetPosition(this Node node) => ToMyVector3(node.Position);

	public static void SetPosition(this Node node, Vector3 position) => node.Position = ToEngineVector3(position);

	public static Vector3 ResetX(this Vector3 v) => v with { X = 0 };

	public static Vector3 ResetY(this Vector3 v) => v with { Y = 0 };

	public static Vector3 ResetZ(this Vector3 v) => v with { Z = 0 };

	public static Node ResetZ(this Node node)
	{
		node.LocalPosition = node.LocalPosition.ResetZ();
		return node;
	}

	/// <summary>
	/// Searches a node and its descendants, and returns all nodes that match a condition. Returns null if the node has no children, even if it
	/// matches itself.
	/// </summary>
	public static List<Node>? GetChilds(Node node, Func<Node, bool>? predicate = null) =>
		node.Children.Count == 0 ? null : [.. EnumerateBreadthFirst(node).Where(predicate ?? (static _ => true))];

	public static Node? GetChild(Node node, Func<Node, bool>? predicate)
	{
		if (predicate == null || node.Children.Count == 0)
			return null;
		if (predicate(node))
			return node;
		// Check the direct children first, because the node that the caller looks for is usually one of them.
		for (var i = 0; i < node.Children.Count; i++)
			if (predicate(node.Children[i]))
				return node.Children[i];
		return EnumerateBreadthFirst(node).FirstOrDefault(predicate);
	}

	static IEnumerable<Node> EnumerateBreadthFirst(Node node)
	{
		Queue<Node> queue = new([node]);
		while (queue.TryDequeue(out var next))
		{
			yield return next;
			foreach (var child in next.Children)
				queue.Enqueue(child);
		}
	}

	public static Sprite? ConvertToSprite(Texture? texture) =>
		texture == null ? null : new(texture.Name, texture.Size * Bitmaps.UnitsPerPixel, default, (_, _) => texture);

	public static void ShrinkDisable(Node node) => Tween.Scale(node, new(0.3f), 0.1f).InRealTime().OnDone(() => node.Active = false);

	/// <summary>Shows a node with a short "pop" animation.</summary>
	public static void DoPunch(Node node, float AniTime = 0.2f)
	{
		node.LocalScale = new(0.5f);
		node.Active = true;
		Tween.Scale(node, new(1.2f), AniTime).OnDone(() => Tween.Scale(node, Vector3.One, AniTime / 2));
	}

	/// <summary>Returns a random element, or the default value if the list is null or empty.</summary>
	public static T? RandomGet<T>(IReadOnlyList<T>? list, Random? random = null) =>
		list is not { Count: > 0 } ? default : list[(random ?? Chance.Visual).Next(list.Count)];

	/// <summary>Removes a random element from the list and returns it.</summary>
	public static T? RandomGetAndRemove<T>(IList<T>? list)
	{
		if (list is not { Count: > 0 })
			return default;
		var index = Chance.Visual.Next(list.Count);
		var element = list[index];
		list[index] = list[^1];
		list.RemoveAt(list.Count - 1);
		return element;
	}

	public static string ToStringWithFormat(this Vector3 v, string format) =>
		$"x:{Format(v.X, format)} y:{Format(v.Y, format)}z:{Format(v.Z, format)}";

	static string Format(float value, string format) => value.ToString(format, CultureInfo.InvariantCulture);
}
