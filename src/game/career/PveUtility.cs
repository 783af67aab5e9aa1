using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Texts about the career that several views show.</summary>
public static class PveUtility
{
	/// <summary>Shows how long it takes until the next point of career energy regenerates.</summary>
	public static void ShowRemainTime(Text? text)
	{
		var career = PVEServer.Instance;
		var secondsLeft = career.energyRecoverStartTime + career.energyRefreshInterval - TimeHelper.utcNow;
		if (text != null)
			text.Value = secondsLeft < 1 || career.energy == career.dailyEnergyMax ? "  " : MinutesAndSeconds(secondsLeft);
	}

	/// <summary>Returns the text that shows the selected career level in the hub, such as "Career 4-1".</summary>
	public static string GetProgressText()
	{
		var career = PVEServer.Instance;
		var progress = career.AllLevelComplete() && career.SelectBaseLevel == career.MaxBaseNum()
			? $"{career.MaxBaseNum()}/{career.MaxBaseNum()}"
			: $"{career.SelectBaseLevel}-1";
		return $"{(string)TextManager.Instance["TXT_PVE_Entrance"]} {progress}";
	}

	/// <summary>Congratulates a player who has won all career levels, and opens the career map, where they can replay any level.</summary>
	public static void CelebrateAllLevelsWon()
	{
		ShowMap();
		Win_SystemTip.Open(TextManager.Instance["TXT_PVE_AllLevelsClear"]);
	}

	public static void ShowMap() => ViewManager.Instance.OpenWindow(WindowID.Win_PVELevelSelect);

	public static string MinutesAndSeconds(long seconds) => string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:00}:{seconds % 60:00}");

	public static string GetEnergyLackTip() => FillEnergyInterval("TXT_PVE_EnergyLack_Tip");

	/// <summary>Returns the text that explains how quickly career energy regenerates.</summary>
	public static string FillEnergyInterval(string textId) => TextManager.Instance.Fill(textId, PVEServer.Instance.energyRefreshInterval / 60);
}
