using System.Globalization;

namespace ZT4.Client;

/// <summary>What the game's own server keeps is damaged. The player says whether to go on with the last copy, before anything else can begin.</summary>
public sealed class DamagedSave
{
	static volatile DamagedSave? current;

	readonly DateTime? backupTime;
	readonly TaskCompletionSource confirmed = new(TaskCreationOptions.RunContinuationsAsynchronously);

	DamagedSave(DateTime? copied) => this.backupTime = copied;

	/// <summary>From the server's thread.</summary>
	/// <param name="backupTime">when the last copy was made; null without any</param>
	/// <returns>done when the player agrees; who does not ends the game</returns>
	public static Task Ask(DateTime? backupTime) => (current = new(backupTime)).confirmed.Task;

	/// <summary>Shows the question, if there is one. For each frame before the server is there.</summary>
	internal static void Show()
	{
		if (current is { } save && !ViewManager.Instance.IsWindowOpen(WindowID.Win_ConfirmBox))
			ConfirmBox.Ask(save.Question, TextManager.Instance[Texts.Continue], TextManager.Instance["TXT_Quit"], save.HandleAnswer);
	}

	string Question => backupTime is { } time
		? TextManager.Instance.Fill("TXT_SaveDamaged", $"{FormatDay(time)} {time.ToString("HH:mm", CultureInfo.InvariantCulture)}")
		: TextManager.Instance["TXT_SaveLost"];

	/// <summary>A day of the last week has its name.</summary>
	static string FormatDay(DateTime day) => (TimeHelper.LocalTime.Date - day.Date).Days is >= 0 and < 7
		? TextManager.Instance["TXT_Weekdays"][(int)day.DayOfWeek]
		: day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

	void HandleAnswer(bool yes)
	{
		current = null;
		if (yes)
			confirmed.SetResult();
		else
			Application.QuitGame();
	}
}
