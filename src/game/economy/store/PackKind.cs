namespace ZT4.Client;

/// <summary>What a <see cref="PackPage"/> sells.</summary>
public enum PackKind
{
	/// <summary>For newcomers, once.</summary>
	Hat,

	/// <summary>The first pack of the day.</summary>
	Chest,

	/// <summary>The second.</summary>
	Funds,

	/// <summary>The next pack of the festival that is on.</summary>
	Champion,

	/// <summary>Nothing: it leads to the store.</summary>
	Festival,
}
