namespace ZT4.Client;

/// <summary>The analytics services that can receive events.</summary>
public enum AnalyticsChannel
{
	Events,

	/// <summary>An analytics service that finds out which advertisement has brought a player to the game.</summary>
	Attribution,

	Social,

	/// <summary>Receives detailed events with many values.</summary>
	Records,
}
