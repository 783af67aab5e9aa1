namespace ZT4.Client;

/// <summary>What a <see cref="PackPage"/> sells.</summary>
public enum PackKind
{
	/// <summary>For newcomers, once. Where nobody takes money it is a gift for three days of coming.</summary>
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
