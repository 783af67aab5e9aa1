using Engine;

namespace ZT4.Client;

/// <summary>Lets an animation say which place its object takes among its siblings, counted from 1.</summary>
public sealed class SiblingIndexHelper : Component
{
	float preIndex;

	public float siblingIndex { get; set; }

	protected override void OnStarted() => preIndex = siblingIndex = Node.Index + 1;

	protected override void OnUpdate()
	{
		if (siblingIndex == preIndex)
			return;
		preIndex = siblingIndex = (int)Math.Clamp(siblingIndex, 1, Node.Parent?.Children.Count ?? 1);
		Node.Index = (int)siblingIndex - 1;
	}
}
