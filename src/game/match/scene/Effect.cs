using Engine;

namespace ZT4.Client;

/// <summary>Marks an instance of an effect that is lent out.</summary>
public sealed class Effect : Component
{
	[NoCopy]
	public bool used { get; set; }
}
