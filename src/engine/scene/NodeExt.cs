namespace Engine;

public static class NodeExt
{
	/// <summary>Returns the node, or null if it was destroyed.</summary>
	public static Node? Live(this Node? node) => node is { Gone: false } ? node : null;

	/// <summary>Returns the component, or null if the component or its node was destroyed.</summary>
	public static T? Live<T>(this T? component) where T : Component => component is { Gone: false } ? component : null;
}
