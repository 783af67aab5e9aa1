/*
 * Holds an on/off flag and an optional target node, without any behaviour.
 */
using Engine;

namespace ZT4.Client;

public sealed class IKTest : Component
{
	public bool ikActive { get; set; }

	public Node? targetObj { get; set; }
}
