using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

// The bonus that a film brings: for a while, or with the next win.
partial class VC_MainMenu
{
	const int AllAttributes = 5;

	void TryShowRandomAds()
	{
		if (Win_RandomAds.IsDue)
			OpenStep(WindowID.Win_RandomAds);
	}

	/// <summary>The purse does not change yet, so he is told when it will.</summary>
	static void TellBonus(StartAdsAddition bonus)
	{
		ViewManager.Instance.CloseCircleLoadingWindow();
		if (ActivityManager.Instance.GetRandomAdsItem(bonus.Id) is not { } item)
			return;
		var text = Win_RandomAds.Describe(item);
		if (bonus.Id != AllAttributes)
			text = string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_Bonus_NextWin"], text);
		ViewManager.Instance.OpenWindow(WindowID.Win_SystemTip, false, text);
	}
}
