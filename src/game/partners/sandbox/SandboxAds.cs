/*
 * Loads, shows and reports test ads, with at most one ready ad per kind. Load asks the sandbox for
 * an ad and keeps its number and revenue in readyAds. Show takes it out again and opens a video
 * window, whose two callbacks both lead to the local End function. Listeners learn how this went
 * through AdEventReceived.
 */
namespace ZT4.Client;

/// <summary>Shows test ads from the sandbox server.</summary>
sealed class SandboxAds : IAdNetwork
{
	const string ServiceName = "ads";

	readonly Dictionary<AdKind, (int Number, double Revenue)> readyAds = [];

	readonly HashSet<AdKind> loadingKinds = [];

	public event Action<AdEvent>? AdEventReceived;

	public void Start(bool consent, bool minor) =>
		SandboxClient.Request(ServiceName, "start", null, ("consent", consent.ToString()), ("minor", minor.ToString()));

	public bool IsReady(AdKind kind) => readyAds.ContainsKey(kind);

	public void Load(AdKind kind)
	{
		if (IsReady(kind) || !loadingKinds.Add(kind))
			return;
		SandboxClient.Request(ServiceName, "load", response =>
		{
			// Runs on failure too, so that a later Load of this kind can ask again. Until then,
			// further calls return without an event.
			loadingKinds.Remove(kind);
			if (response is { } ad)
				readyAds[kind] = (ad.GetProperty("ad").GetInt32(), ad.GetProperty("revenue").GetDouble());
			AdEventReceived?.Invoke(response == null
				? new(AdEventType.Failed, kind, Reason: "the sandbox has no ad")
				: new(AdEventType.Loaded, kind, Network: ServiceName));
		}, ("kind", kind.ToString()));
	}

	public void Show(AdKind kind, string position)
	{
		// Taking the ad out makes it good for one showing: a second Show without a new Load ends
		// in NotShown.
		if (!readyAds.Remove(kind, out var ad))
		{
			AdEventReceived?.Invoke(new(AdEventType.NotShown, kind, position, Reason: "no ad is ready"));
			return;
		}
		SandboxClient.Request(ServiceName, "shown", null, ("kind", kind.ToString()), ("position", position));
		Win_Video.Open(() => End(earned: true), () => End(earned: false),
			$"UI/ads/test-{ad.Number}", TextManager.Instance["TXT_Test_Ad"], kind == AdKind.Interstitial);
		AdEventReceived?.Invoke(new(AdEventType.Shown, kind, position));
		AdEventReceived?.Invoke(new(AdEventType.Paid, kind, position, ad.Revenue, Network: ServiceName, Precision: "exact"));

		void End(bool earned)
		{
			if (earned && kind == AdKind.Rewarded)
				AdEventReceived?.Invoke(new(AdEventType.Earned, kind, position));
			SandboxClient.Request(ServiceName, "closed", null, ("kind", kind.ToString()), ("position", position), ("earned", earned.ToString()));
			AdEventReceived?.Invoke(new(AdEventType.Closed, kind, position));
		}
	}
}
