namespace ZT4.Client;

/// <summary>The types of packs that a <see cref="PackPage"/> can show.</summary>
public enum PackKind
{
	/// <summary>The hat-trick pack for new players, which can only be bought once.</summary>
	Hat,

	/// <summary>The first daily pack.</summary>
	Chest,

	/// <summary>The second daily pack.</summary>
	Funds,

	/// <summary>The next pack of the current festival.</summary>
	Champion,

	Festival,
}
