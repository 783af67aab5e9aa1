namespace ZT4.Client;

/// <summary>Who wants to know.</summary>
public enum AnalyticsChannel
{
	Events,

	/// <summary>Which advertisement has brought the player.</summary>
	Attribution,

	Social,

	/// <summary>Whole records with many values.</summary>
	Records,
}
