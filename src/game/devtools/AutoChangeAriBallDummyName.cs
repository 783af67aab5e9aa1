using Engine;

namespace ZT4.Client;

/// <summary>Hides all child nodes, then removes itself.</summary>
public sealed class AutoChangeAriBallDummyName : Component
{
	protected override void OnCreated()
	{
		foreach (var child in Node.Children)
			child.Active = false;
	}

	protected override void OnUpdate() => Destroy();
}
