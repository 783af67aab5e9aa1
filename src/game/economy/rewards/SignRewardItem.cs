using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A day in the login calendar.</summary>
public sealed class SignRewardItem : Component
{
	/// <summary>Every seventh day in the login calendar has a special reward.</summary>
	const int DaysPerWeek = 7;

	static readonly Colour
		claimedTextColour = Colour.Parse("#A9E8B4"), todayTextColour = Colour.Parse("#FFE28A"),
		dimmedTint = Colour.White.WithAlpha(0.5f);

	/// <summary>Whether this is the next day whose login reward the player can collect.</summary>
	bool isNextReward;

	public Image? RewardBg { get; set; }

	public Text? DateText { get; set; }

	public Image? RewardIcon { get; set; }

	public Text? RewardNumText { get; set; }

	public Node? MaskImage { get; set; }

	/// <summary>The highlight around the current day.</summary>
	public Node? Light { get; set; }

	public void SetRewardItemInfo(loginAwardDatas data, int index, DailyLoginDetailPanel panel)
	{
		isNextReward = false;
		var currentDay = Win_DailyLogin.GetLoopDayIndex(
			DataCenter.Instance.MyPlayerMsg?.BasicData?.DailyAwards?.Loginlastawardindex ?? 1, out _);
		UITools.SetTextOrNull(DateText, TextManager.Instance.Fill(Texts.DayNumber, index));
		var name = ShowReward(data);
		Node.Get<Button>()?.SetClick(() => panel.ShowDetailBox(Node, data.Desc != "" ? TextManager.Instance[data.Desc] : name));
		if (index < currentDay)
			Paint("pitch", claimedTextColour, dimmedTint);
		else if (index == currentDay)
			Paint("gold", todayTextColour, Colour.White);
		else
			Paint(index % DaysPerWeek == 0 ? "violet" : "night", Colour.White, Colour.White);
		MaskImage.SetShown(index < currentDay);
		Light.SetShown(index == currentDay);
	}

	/// <summary>
	/// Replaces the day's label, such as "Day 5", with the time until the player can collect the login reward of that day.
	/// </summary>
	public void SetNextRewardItemInfo()
	{
		isNextReward = true;
		ShowTime();
	}

	/// <summary>Updates the time, if this is the card of the next day.</summary>
	public void ShowTime()
	{
		if (isNextReward)
			UITools.SetTextOrNull(DateText, Win_DailyLogin.TimeToNextDay());
	}

	void Paint(string panelColour, Colour textColour, Colour iconTint)
	{
		if (RewardBg != null)
			RewardBg.Sprite = ResourceManager.Instance.Load<Sprite>("UI/kit/panel-" + panelColour);
		foreach (var text in new[] { DateText, RewardNumText })
			if (text != null)
				text.Colour = textColour;
		if (RewardIcon != null)
			RewardIcon.Colour = iconTint;
	}

	/// <summary>Shows the reward.</summary>
	/// <returns>The name of the reward</returns>
	string ShowReward(loginAwardDatas data)
	{
		// The login rewards of a day have the format "item>count|item>count".
		var hasSeveralRewards = data.RewardList.Contains('|');
		if (data.RewardList.Split('|')[0].Split('>') is not [var id, var number] || !uint.TryParse(id, out var globalId)
			|| !int.TryParse(number, out var count))
		{
			Log.Error($"Invalid daily login reward for day {data.Day}: \"{data.RewardList}\"");
			return "";
		}
		var look = GiftLook.Of(globalId, count);
		GiftHelper.Show(Node, "RewardIcon", data.SpecialIcon != "" ? data.SpecialIcon : look.LargeImagePath);
		UITools.SetTextOrNull(RewardNumText,
			data.SpecialText != "" ? TextManager.Instance[data.SpecialText] : hasSeveralRewards ? "" : look.Count);
		return look.Name;
	}
}
