using Engine;

namespace ZT4.Client;

/// <summary>Shadows of a body that stay behind while it moves.</summary>
public sealed class ramEffect : Singleton<ramEffect>
{
	public void OpenTrailEffect(Node node)
	{
	}

	public void CloseTrailEffect(Node node)
	{
	}
}
