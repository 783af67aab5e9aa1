using Engine;

namespace ZT4.Client;

/// <summary>Lets the pieces of one costume find each other's effects.</summary>
public sealed class KnightEffectWraper
{
	public Particles? partHat, partCloth, partGround;
}
