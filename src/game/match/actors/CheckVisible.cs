using Engine;

namespace ZT4.Client;

/// <summary>Says whether a camera sees its object.</summary>
public sealed class CheckVisible : Component
{
	public bool Visible { get; set; }
}
