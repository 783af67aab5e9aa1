using Engine;

namespace ZT4.Client;

/// <summary>Marks an effect that several callers can use at the same time. Each of them borrows its own instance.</summary>
public sealed class Effect : Component
{
	[NoCopy]
	public bool used { get; set; }
}
