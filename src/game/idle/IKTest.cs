using Engine;

namespace ZT4.Client;

/// <summary>A foot that is to meet something; the shooter clears it once it has.</summary>
public sealed class IKTest : Component
{
	public bool ikActive { get; set; }

	public Node? targetObj { get; set; }
}
