namespace Engine;

public static class NodeExt
{
	/// <summary>The node, or null when it was destroyed. References are not cleared by themselves.</summary>
	public static Node? Live(this Node? node) => node is { Gone: false } ? node : null;

	/// <summary>The component, or null when it or its node was destroyed.</summary>
	public static T? Live<T>(this T? component) where T : Component => component is { Gone: false } ? component : null;
}
