using Engine;

namespace ZT4.Client;

/// <summary>
/// Stores the visual effects of a costume. They are shared by the scripts of its pieces, such as the helmet and the armour.
/// </summary>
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
