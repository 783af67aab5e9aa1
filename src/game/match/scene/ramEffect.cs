using Engine;

namespace ZT4.Client;

/// <summary>Adds or removes the ghost trail of a character: transparent copies that stay behind when the character moves.</summary>
public sealed class ramEffect : Singleton<ramEffect>
{
	public void OpenTrailEffect(Node node)
	{
		foreach (var renderer in node.AllBelow<SkinnedRenderer>())
			if (renderer.Active)
				renderer.Node.GetOrAdd<AboutVFXGhostTrail>().openGhostTrail = true;
	}

	/// <summary>Stops the ghost trail. Copies that are still visible fade out normally.</summary>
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
