namespace ZT4.Client;

// What is told about money that was paid.
partial class DataCenter
{
	/// <summary>What is left of a price when the shop has taken its part, roughly.</summary>
	const float RevenueShare = 0.6f;

	/// <param name="transactionId">the order, by which a counting service knows it again</param>
	public void RecordPayEvent(RecordEventType type, string transactionId)
	{
		if (Partners.Instance.Analytics is not { } counting)
			return;
		var revenue = PackageInfoManager.Instance.GetGoodPrice(type) * RevenueShare;
		counting.Track(AnalyticsChannel.Attribution, type.ToString(), new Dictionary<string, object?> { ["transactionId"] = transactionId, ["revenue"] = revenue, ["currency"] = "USD" });
		counting.Track(AnalyticsChannel.Social, "purchase", new Dictionary<string, object?> { ["packagename"] = type.ToString(), ["transactionId"] = transactionId, ["amount"] = revenue * 100, ["currency"] = "USD" });
	}
}
