namespace Server;

/// <summary>Simulates an ad network for tests. Developers can choose whether it has an ad to show.</summary>
sealed class SandboxAds() : SandboxPartner("ads")
{
	/// <summary>
	/// The revenue of each simulated ad, in US dollars. Developers need it to test how the client reports ad revenue to analytics.
	/// </summary>
	const double Revenue = 0.01;

	const int AdCount = 3;

	int loadCount;

	public override SandboxReply? Handle(string action, SandboxQuery query) => action switch
	{
		"start" or "shown" or "closed" => SandboxReply.Json(new { }),
		"load" => SandboxReply.Json(TakeAnswer(), new { ad = loadCount++ % AdCount + 1, revenue = Revenue }),
		_ => null,
	};
}
