using Engine;

namespace ZT4.Client;

/// <summary>Stores the target that a player's foot should touch.</summary>
public sealed class IKTest : Component
{
	public bool ikActive { get; set; }

	public Node? targetObj { get; set; }
}
