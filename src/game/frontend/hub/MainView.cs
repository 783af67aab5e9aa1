using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// When the hub opens, animates the rewards of the last match flying to their counters. After that, windows with news can open.
/// </summary>
public sealed class MainView : Component
{
	sealed record AnimationOption(Node? Template, Node From, Node To, int Count, int WonAmount, Action<int>? OnPendingChanged);

	const float FlightDelay = 0.8f, NewsDelay = 1, AdDelay = 1;

	/// <summary>The scale of a counter's icon at the moment when a reward flies into it.</summary>
	const float LandingScale = 1.25f;

	/// <summary>How long the counter's icon takes to shrink back to its normal size after a reward has reached it, in seconds.</summary>
	const float LandingTime = 0.15f;

	/// <summary>The height of a flying reward along its path.</summary>
	public Curve leaguePointPathCurve { get; set; } = Curve.Parse("0,0 1,1");

	public Curve leaguePointSpeedCurve { get; set; } = Curve.Parse("0,0 1,1");

	public float leaguePointAnimationLength { get; set; } = 1.5f;

	public float animationInterval { get; set; } = 0.15f;

	/// <summary>How many icons fly to the coin counter when the player has won coins.</summary>
	public int allCoins { get; set; } = 15;

	public Node? PointIcon { get; set; }

	public Node? CoinIcon { get; set; }

	public Node? DiamondIcon { get; set; }

	/// <summary>The current hub, or null if another view is open.</summary>
	public static MainView? Instance { get; private set; }

	/// <summary>Rewards that are still flying to the counters at the top of the hub.</summary>
	[NoCopy]
	public (int Coins, int Diamonds) PendingWinnings { get; private set; }

	HubTopBar? TopBar => Node.GetBelow<HubTopBar>();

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

	/// <summary>Excludes new diamonds from the counter until the player has been told about them.</summary>
	public void SetPendingDiamonds(int diamonds)
	{
		PendingWinnings = PendingWinnings with { Diamonds = diamonds };
		TopBar?.ShowMoney();
	}

	// Closing the hub stops the animation in which new coins and diamonds fly to their counters. Show the final amounts immediately.
	protected override void OnDisabled()
	{
		PendingWinnings = default;
		TopBar?.ShowMoney();
		foreach (var icon in Node.Children.Where(c => c.Name.EndsWith("(Clone)")).ToArray())
			icon.Destroy();
	}

	float FlyWinnings()
	{
		var data = DataCenter.Instance;
		List<AnimationOption> groups = [];
		void Add(int wonAmount, int count, Node? icon, string target, Action<int>? onPendingChanged = null)
		{
			if (wonAmount > 0 && Node.FindChildRecursive("MatchButton")?.FindChildRecursive("GuideImage") is { } from
				&& Node.FindChildRecursive(target) is { } to)
				groups.Add(new(icon, from, to.FindChildRecursive("Image") ?? to, count, wonAmount, onPendingChanged));
		}
		Add(data.LastCoins, allCoins, CoinIcon, "CoinImage", remaining => PendingWinnings = PendingWinnings with { Coins = remaining });
		Add(data.LastDiamonds, data.LastDiamonds, DiamondIcon, "DiamondImage",
			remaining => PendingWinnings = PendingWinnings with { Diamonds = remaining });
		Add(data.LastPoints, data.LastPoints, PointIcon, "RankingButton");
		PendingWinnings = (data.LastCoins, data.LastDiamonds);
		data.ClearWinnings();
		if (groups.Count == 0)
			return NewsDelay;

		var maxCount = groups.Max(g => g.Count);
		var duration = leaguePointAnimationLength + animationInterval * (maxCount - 1);
		var width = groups.Max(g => g.Template?.Rect?.Width ?? 0);
		for (var i = 0; i < groups.Count; i++)
		{
			var interval = groups[i].Count == 1 ? 0 : animationInterval * (maxCount / groups[i].Count);
			StartRoutine(PlayLeaguePointAnimation(groups[i], width * (i + 0.5f - groups.Count / 2f), interval,
				duration - interval * (groups[i].Count - 1)));
		}
		return duration;
	}

	IEnumerator PlayLeaguePointAnimation(AnimationOption option, float offset, float interval, float time)
	{
		yield return Wait.Seconds(FlightDelay);
		for (var i = 0; i < option.Count; i++)
		{
			if (option.Template?.Copy(Node) is { } icon)
			{
				icon.Active = true;
				var start = Canvas.Main!.ScreenToWorld(Canvas.Main.WorldToScreen(option.From.Position) + new Vector2(offset * 0.3f, 0));
				StartRoutine(FlyIcon(icon, start, option, time, option.Count - 1 - i));
			}
			yield return Wait.Seconds(interval);
		}
	}

	IEnumerator FlyIcon(Node icon, Vector3 start, AnimationOption option, float time, int remaining)
	{
		yield return PointAnimation(icon, start, option.To.Position, time);
		option.OnPendingChanged?.Invoke(option.WonAmount * remaining / option.Count);
		if (remaining == option.Count - 1 && option.OnPendingChanged != null)
			SoundsManger.Instance.Play(SoundID.Coins);
		TopBar?.ShowMoney();
		Tween.Value(LandingScale, 1, LandingTime, size => option.To.LocalScale = new(size), option.To);
	}

	IEnumerator PointAnimation(Node point, Vector3 start, Vector3 end, float time)
	{
		point.Position = start;
		for (var remaining = time; (remaining -= Clock.Delta) > 0;)
		{
			var progress = leaguePointSpeedCurve.At(1 - remaining / time);
			point.Position = new(float.Lerp(start.X, end.X, progress), float.Lerp(start.Y, end.Y, leaguePointPathCurve.At(progress)), start.Z);
			yield return null;
		}
		point.Destroy();
	}

	IEnumerator ShowMainViewPopWindow(float time)
	{
		yield return Wait.Seconds(time);
		if (Node.GetBelow<HubNews>() is not { } news)
			yield break;
		yield return Wait.Until(() => news.IsIdle);
		news.ShowPopWindow();
	}

	static IEnumerator UnequipGloves()
	{
		yield return null;
		EntityGenerator.Instance.UnequipGloves();
	}

	static IEnumerator WatchInterstitialAd(string placement)
	{
		yield return Wait.Seconds(AdDelay);
		AdsManager.Instance.ShowPendingInterstitial(placement);
	}
}
