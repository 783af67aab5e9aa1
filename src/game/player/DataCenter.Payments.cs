namespace ZT4.Client;

// Reports purchases to the analytics services.
partial class DataCenter
{
	/// <summary>The approximate share of a purchase that remains after the app store's fee.</summary>
	const float RevenueShare = 0.6f;

	/// <param name="transactionId">The order number, with which analytics services recognise duplicate reports</param>
	public void RecordPayEvent(RecordEventType type, string transactionId)
	{
		if (Partners.Instance.Analytics is not { } analytics)
			return;
		var revenue = PackageInfoManager.Instance.GetGoodPrice(type) * RevenueShare;
		analytics.Track(AnalyticsChannel.Attribution, type.ToString(),
			new Dictionary<string, object?> { ["transactionId"] = transactionId, ["revenue"] = revenue, ["currency"] = "USD" });
		analytics.Track(AnalyticsChannel.Social, "purchase", new Dictionary<string, object?>
		{
			["packagename"] = type.ToString(),
			["transactionId"] = transactionId,
			["amount"] = revenue * 100,
			["currency"] = "USD"
		});
	}
}
