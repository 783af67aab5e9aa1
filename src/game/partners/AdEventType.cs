namespace ZT4.Client;

/// <summary>The events that an ad network reports for an ad.</summary>
public enum AdEventType
{
	Loaded,

	/// <summary>No new ad could be loaded.</summary>
	Failed,

	/// <summary>The ad was ready, but couldn't be shown.</summary>
	NotShown,

	Shown,

	/// <summary>The player has watched the video to its end.</summary>
	Earned,

	Closed,

	/// <summary>The ad network has reported the revenue for the ad.</summary>
	Paid,
}
