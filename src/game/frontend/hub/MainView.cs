using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The hub's root. What the last match has won flies to its counters; then the news may show.</summary>
public sealed class MainView : Component
{
	sealed record AnimtionOption(Node? Template, Node From, Node To, int Count);

	const float Delay = 0.8f, QuietPause = 1, AdPause = 1;

	/// <summary>How high the icon is at each share of the way, and how far it has come at each share of the time.</summary>
	public Curve leaguePointPathCurve { get; set; } = Curve.Parse("0,0 1,1");

	public Curve leaguePointSpeedCurve { get; set; } = Curve.Parse("0,0 1,1");

	public float leaguePointAnimationLength { get; set; } = 1.5f;

	public float animationInterval { get; set; } = 0.15f;

	/// <summary>Icons that fly for coins, however many were won.</summary>
	public int allCoins { get; set; } = 15;

	public Node? PointIcon { get; set; }

	public Node? CoinIcon { get; set; }

	public Node? DiamondIcon { get; set; }

	/// <summary>Null while another view shows.</summary>
	public static MainView? Instance { get; private set; }

	protected override void OnCreated()
	{
		Instance = this;
		FrameManager.Instance.FrameSpeed = 1;
	}

	protected override void OnDestroyed()
	{
		if (Instance == this)
			Instance = null;
	}

	protected override void OnEnabled()
	{
		StartRoutine(ShowMainViewPopWindow(FlyWinnings()));
		StartRoutine(UnequipGloves());
		StartRoutine(WatchInterstitialAd("MainView"));
	}

	/// <returns>seconds until the last icon has landed</returns>
	float FlyWinnings()
	{
		var data = DataCenter.Instance;
		List<AnimtionOption> groups = [];
		void Add(int won, int count, Node? icon, string target)
		{
			if (won > 0 && Node.Find("MatchButton")?.Find("GuideImage") is { } from && Node.Find(target) is { } to)
				groups.Add(new(icon, from, to.Find("Image") ?? to, count));
		}
		Add(data.LastCoins, allCoins, CoinIcon, "CoinImage");
		Add(data.LastDiamonds, data.LastDiamonds, DiamondIcon, "DiamondImage");
		Add(data.LastPoints, data.LastPoints, PointIcon, "RankingButton");
		data.LastCoins = data.LastDiamonds = data.LastPoints = 0;
		if (groups.Count == 0)
			return QuietPause;

		var most = groups.Max(g => g.Count);
		var whole = leaguePointAnimationLength + animationInterval * (most - 1);
		var width = groups.Max(g => g.Template?.Rect?.Width ?? 0);
		for (var i = 0; i < groups.Count; i++)
		{
			var interval = groups[i].Count == 1 ? 0 : animationInterval * (most / groups[i].Count);
			StartRoutine(PlayLeaguePointAnimation(groups[i], width * (i + 0.5f - groups.Count / 2f), interval, whole - interval * (groups[i].Count - 1)));
		}
		return whole;
	}

	IEnumerator PlayLeaguePointAnimation(AnimtionOption option, float offset, float interval, float time)
	{
		yield return Wait.Seconds(Delay);
		for (var i = 0; i < option.Count; i++)
		{
			if (option.Template?.Copy(Node) is { } icon)
			{
				icon.Active = true;
				StartRoutine(PointAnimation(icon, option.From.Position + new Vector3(offset * 0.3f, 0, 0), option.To.Position, time));
			}
			yield return Wait.Seconds(interval);
		}
	}

	IEnumerator PointAnimation(Node point, Vector3 start, Vector3 end, float time)
	{
		point.Position = start;
		for (var remaining = time; (remaining -= Clock.Delta) > 0;)
		{
			var way = leaguePointSpeedCurve.At(1 - remaining / time);
			point.Position = new(float.Lerp(start.X, end.X, way), float.Lerp(start.Y, end.Y, leaguePointPathCurve.At(way)), start.Z);
			yield return null;
		}
		point.Destroy();
	}

	IEnumerator ShowMainViewPopWindow(float time)
	{
		yield return Wait.Seconds(time);
		Node.Get<VC_MainMenu>("VC_MainMenu")?.ShowPopWindow();
	}

	static IEnumerator UnequipGloves()
	{
		yield return null;
		EntityGenerator.Instance.UnequipGloves();
	}

	static IEnumerator WatchInterstitialAd(string position)
	{
		yield return Wait.Seconds(AdPause);
		if (AdsManager.Instance.needWatchInterstitialAd)
			AdsManager.Instance.needWatchInterstitialAd = !AdsManager.Instance.WatchInterstitialAds(position, 10);
	}
}
