namespace ZT4.Client;

/// <summary>An event that an ad network reports, for example that an ad was closed.</summary>
/// <param name="Position">The place in the game that shows the ad, or an empty string while the ad is loading</param>
/// <param name="Revenue">The revenue in US dollars, for <see cref="AdEventType.Paid"/></param>
/// <param name="Reason">The error message for the log, for <see cref="AdEventType.Failed"/> and <see cref="AdEventType.NotShown"/></param>
/// <param name="Network">The network that provides the ad, if the service combines several networks</param>
/// <param name="Precision">How reliable the revenue is, in the service's own terms</param>
public sealed record AdEvent(AdEventType Type, AdKind Kind, string Position = "", double Revenue = 0, string Reason = "",
	string Network = "", string Precision = "");
