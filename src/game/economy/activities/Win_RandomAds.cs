using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Offers the server's next bonus for a film. Takes what goes on when the player wants none.</summary>
public sealed class Win_RandomAds : UIWindowBase
{
	const float CloseDelay = 3;

	/// <summary>Seconds until a player who did not want the bonus is asked again.</summary>
	const int Pause = 1800;

	static readonly string[] titles = ["TXT_01163", "TXT_01164", "TXT_01165", "TXT_01166", "TXT_01167", "TXT_01168", "TXT_01170"];
	static readonly string[] names = ["TXT_00034", "TXT_00035", "TXT_League_Titlte_MVP", "TXT_Fans", "TXT_00479"];

	Node? closeButton;
	Action? goOn;
	bool wanted;

	public override bool EscKeyBack => closeButton is { Active: true };

	/// <summary>A bonus below this share of what he has already is none.</summary>
	const float Trifle = 0.01f;

	/// <summary>
	/// Whether there is a bonus that the player has not been asked about lately. It comes with a win, so he must have had one; and who
	/// comes from a match between friends has something else in mind.
	/// </summary>
	public static bool IsDue => ActivityManager.Instance is { HavePlayFiveMinutes: true } activities
		&& activities.CoolDownTime <= TimeHelper.utcNow && activities.GetRandomAdsItem(activities.NextRandomAdsId) is { } bonus
		&& HubCorner.Me.Fans > 0 && bonus.Count >= Trifle * Owned(bonus.Id)
		&& !(Game.Instance.IsInviteFight && ViewManager.Instance.PreViewId.StartsWith("GameCore/", StringComparison.Ordinal));

	static uint Owned(int bonus) => bonus switch { 1 => HubCorner.Me.CoinCount, 2 => HubCorner.Me.Diamond, 4 => HubCorner.Me.Fans, _ => 0 };

	/// <summary>A bonus by name and number.</summary>
	public static string Describe(RandAdsItem bonus)
	{
		var name = names.ElementAtOrDefault(bonus.Id - 1) is { } id ? (string)TextManager.Instance[id] : "";
		return $"{name} +{bonus.Count}";
	}

	public static void Open(Action closed) => ViewManager.Instance.OpenWindow(WindowID.Win_RandomAds, [closed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		goOn = paras.Get<Action>(0);
		this.SetText("TitleText", TextManager.Instance.Fill(CoordinateSysExt.RandomGet(titles)!, DataCenter.Instance.MyPlayerMsg?.BasicData?.Nickname ?? ""));
		var activities = ActivityManager.Instance;
		if (activities.GetRandomAdsItem(activities.NextRandomAdsId) is { } bonus)
		{
			this.SetText("RandRewardText", Describe(bonus));
			if (bonus.Id != ActivityManager.AttributesBonusId)
				this.SetText("TipText", TextManager.Instance["TXT_Bonus_Offer"]);
			Node.Get<Image>("RandRewardImage")!.Sprite = Node.Get<Image>("ButtonRewardIcon")!.Sprite = activities.GetRandomAdsRewardImage(bonus.Id);
		}
		this.SetButton("AdsButton", null, Watch);
		closeButton = this.SetButton("CloseButton", null, CloseWindow)?.Node;
		closeButton.SetShown(false);
		RegisterTimer(CloseDelay, () => closeButton.SetShown(true));
		Events.FilmOffered(FilmPlace.HubOffer);
	}

	void Watch()
	{
		wanted = true;
		AdsManager.Instance.WatchVideo(FilmPlace.HubOffer, Claim);
		CloseWindow();
	}

	static void Claim()
	{
		Game.Instance.SendExternalMsg(new StartAdsAddition());
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	public override void OnClose()
	{
		base.OnClose();
		if (wanted)
			return;
		ActivityManager.Instance.CoolDownTime = TimeHelper.utcNow + Pause;
		goOn?.Invoke();
	}
}
