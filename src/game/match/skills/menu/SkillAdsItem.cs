using System.Collections;
using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Offers free skills for watching a video. The number of videos per day is limited, and the player has to wait between two videos.
/// </summary>
public sealed class SkillAdsItem : Component
{
	/// <summary>How many skills the player gets for a video.</summary>
	const int SkillsPerVideo = 3;

	Button playButton = null!;
	Routine? countdown;

	/// <summary>How many videos the player can still watch today, as currently shown on the screen. The number can be outdated.</summary>
	int remainingVideos;

	static AdsManager Ads => AdsManager.Instance;

	protected override void OnEnabled()
	{
		playButton = Node.Get<Button>("PlayButton")!;
		this.SetText("OfferText", TextManager.Instance.Fill("TXT_Get_Free_Skills", SkillsPerVideo));
		Show();
	}

	/// <summary>
	/// Updates the offer to watch videos for free skills if the number of videos that are left today has changed, for example at midnight.
	/// </summary>
	public void Refresh()
	{
		if (Node.ActiveInTree && remainingVideos != Ads.GetAdsRemainCount(AdsManager.SkillAdsId))
			Show();
	}

	void Show()
	{
		countdown?.Stop();
		var remaining = ShowRemainingVideos(Ads.GetAdsRemainCount(AdsManager.SkillAdsId));
		SetAvailable(true);
		playButton.SetClick(Watch);
		if (remaining > 0 && Ads.NextSkillTime - TimeHelper.utcNow is > 0 and var waitTime)
			StartCountdown(NextSkillTime(waitTime));
		else if (remaining < 1 && Ads.GetTimeToReset(AdsManager.SkillAdsId) is > 0 and var resetTime)
			StartCountdown(TimeToReset(resetTime));
	}

	int ShowRemainingVideos(int remaining)
	{
		this.SetText("AdsCountText", remaining.ToString(CultureInfo.InvariantCulture));
		return remainingVideos = remaining;
	}

	void Watch() => Ads.WatchVideo(VideoPlacement.Skill, OnVideoWatched);

	void OnVideoWatched()
	{
		var remaining = Ads.GetAdsRemainCount(AdsManager.SkillAdsId);
		ShowRemainingVideos(Math.Max(remaining - 1, 0));
		if (remaining > 1)
		{
			Ads.SetNextSkillTime();
			StartCountdown(NextSkillTime(Ads.NextSkillTime - TimeHelper.utcNow));
		}
		else
			StartCountdown(TimeToReset(Ads.GetTimeToReset(AdsManager.SkillAdsId)));
		Ads.RequestAdsReward(AdsManager.SkillAdsId, true);
		ViewManager.Instance.OpenCircleLoadingWindow();
	}

	/// <summary>Starts a countdown and stops the previous one.</summary>
	void StartCountdown(IEnumerator steps)
	{
		countdown?.Stop();
		countdown = StartRoutine(steps);
	}

	/// <summary>Shows whether the player can watch a video now or has to wait.</summary>
	void SetAvailable(bool isAvailable)
	{
		playButton.Interactable = isAvailable;
		playButton.Get<GrayImage>()?.SetGrayEnable(!isAvailable);
		if (playButton.Get<Pulse>() is { } pulse)
			pulse.Enabled = isAvailable;
		this.SetShown("OfferText", isAvailable);
		this.SetShown("TimeCountDown", !isAvailable);
	}

	public IEnumerator NextSkillTime(long seconds)
	{
		SetAvailable(false);
		this.SetShown("ResetTimeCountDown", false);
		for (; seconds >= 1; seconds--)
		{
			this.SetText("NextSkillCountDownTime", seconds >= 60 ? $"{seconds / 60}:{seconds % 60:00}" : $"{seconds:00}");
			yield return Wait.Seconds(1);
		}
		SetAvailable(true);
	}

	public IEnumerator TimeToReset(long seconds)
	{
		SetAvailable(false);
		this.SetShown("NextSkillCountDownTime", false);
		for (; seconds > 0; seconds--)
		{
			this.SetText("ResetTimeCountDown", TimeHelper.GetRemainTime(seconds));
			yield return Wait.Seconds(1);
		}
		Game.Instance.SendExternalMsg(new AdsResetTime { AdsId = AdsManager.SkillAdsId });
		SetAvailable(true);
	}
}
