namespace ZT4.Client;

/// <summary>What happens to an advertisement, in this order.</summary>
public enum AdEventType
{
	Loaded,

	/// <summary>None could be loaded. That may be told while another one is still shown.</summary>
	Failed,

	/// <summary>It was ready, and did not come all the same.</summary>
	NotShown,

	Shown,

	/// <summary>It was seen to its end.</summary>
	Earned,

	Closed,

	/// <summary>The network tells what it brings.</summary>
	Paid,
}
