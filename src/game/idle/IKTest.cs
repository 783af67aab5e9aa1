using Engine;

namespace ZT4.Client;

/// <summary>Stores which target a foot should touch. The shooter clears the target when the foot has reached it.</summary>
public sealed class IKTest : Component
{
	public bool ikActive { get; set; }

	public Node? targetObj { get; set; }
}
