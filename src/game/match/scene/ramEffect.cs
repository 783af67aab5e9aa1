using Engine;

namespace ZT4.Client;

/// <summary>Lets a moving body leave fading copies of itself behind.</summary>
public sealed class ramEffect : Singleton<ramEffect>
{
	public void OpenTrailEffect(Node node)
	{
		foreach (var renderer in node.AllBelow<SkinnedRenderer>())
			if (renderer.Active)
				renderer.Node.GetOrAdd<AboutVFXGhostTrail>().openGhostTrail = true;
	}

	/// <summary>What is there fades away.</summary>
	public void CloseTrailEffect(Node node)
	{
		foreach (var trail in node.AllBelow<AboutVFXGhostTrail>())
			trail.openGhostTrail = false;
	}

	public void DestroyTrailEffect(Node node)
	{
		foreach (var trail in node.AllBelow<AboutVFXGhostTrail>().ToArray())
			trail.Destroy();
	}
}
