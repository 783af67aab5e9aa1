using System.Globalization;

namespace ZT4.Client;

/// <summary>Asks the player whether to restore a backup if the local server's save is damaged.</summary>
public sealed class DamagedSave
{
	static volatile DamagedSave? current;

	readonly DateTime? backupTime;
	readonly TaskCompletionSource confirmed = new(TaskCreationOptions.RunContinuationsAsynchronously);

	DamagedSave(DateTime? backupTime) => this.backupTime = backupTime;

	/// <summary>Asks the player whether to restore a backup of the damaged save. Can be called from any thread.</summary>
	/// <param name="backupTime">When the latest backup was made, or null if there is none</param>
	/// <returns>A task that completes when the player agrees. If they refuse, the game closes</returns>
	public static Task Ask(DateTime? backupTime) => (current = new(backupTime)).confirmed.Task;

	/// <summary>
	/// If the save is damaged, asks the player whether to restore a backup. Call this in every frame until the local server has started.
	/// </summary>
	internal static void Show()
	{
		if (current is { } save && !ViewManager.Instance.IsWindowOpen(WindowID.Win_ConfirmBox))
			ConfirmBox.Ask(save.Question, TextManager.Instance[Texts.Continue], TextManager.Instance["TXT_Quit"], save.HandleAnswer);
	}

	string Question => backupTime is { } time
		? TextManager.Instance.Fill("TXT_SaveDamaged", $"{FormatDay(time)} {time.ToString("HH:mm", CultureInfo.InvariantCulture)}")
		: TextManager.Instance["TXT_SaveLost"];

	/// <summary>Formats the date of the backup, for example as a weekday.</summary>
	static string FormatDay(DateTime day) => (TimeHelper.LocalTime.Date - day.Date).Days is >= 0 and < 7
		? TextManager.Instance["TXT_Weekdays"][(int)day.DayOfWeek]
		: day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

	void HandleAnswer(bool isConfirmed)
	{
		current = null;
		if (isConfirmed)
			confirmed.SetResult();
		else
			Application.QuitGame();
	}
}
