namespace ZT4.Client;

/// <summary>What happens to an advertisement, in this order.</summary>
public enum AdDeed
{
	Loaded,

	/// <summary>None could be loaded, or shown.</summary>
	Failed,

	Shown,

	/// <summary>It was seen to its end.</summary>
	Earned,

	Closed,

	/// <summary>The network tells what it brings.</summary>
	Paid,
}
