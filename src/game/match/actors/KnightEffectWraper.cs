using Engine;

namespace ZT4.Client;

/// <summary>Stores the effects of a costume, so that the scripts of its pieces can share them.</summary>
public sealed class KnightEffectWraper
{
	Particles? partHat, partCloth, partGround;

	public Particles? this[string place]
	{
		get => Slot(place);
		set => Slot(place) = value;
	}

	ref Particles? Slot(string place)
	{
		switch (place)
		{
			case "hat": return ref partHat;
			case "cloth": return ref partCloth;
			case "ground": return ref partGround;
			default: throw new ArgumentException($"\"{place}\" isn't hat, cloth or ground");
		}
	}
}
