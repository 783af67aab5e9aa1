using System.Globalization;

namespace ZT4.Client;

/// <summary>What the game's own server keeps is damaged. The player says whether to go on with the last copy, before anything else can begin.</summary>
public sealed class DamagedSave
{
	static volatile DamagedSave? asked;

	readonly DateTime? copied;
	readonly TaskCompletionSource agreed = new(TaskCreationOptions.RunContinuationsAsynchronously);

	DamagedSave(DateTime? copied) => this.copied = copied;

	/// <summary>From the server's thread.</summary>
	/// <param name="copied">when the last copy was made; null without any</param>
	/// <returns>done when the player agrees; who does not ends the game</returns>
	public static Task Ask(DateTime? copied) => (asked = new(copied)).agreed.Task;

	/// <summary>Shows the question, if there is one. For each frame before the server is there.</summary>
	internal static void Show()
	{
		if (asked is { } save && !ViewManager.Instance.IsWindowOpen(WindowID.Win_ConfirmBox))
			ConfirmBox.Ask(save.Question, TextManager.Instance[Texts.Continue], TextManager.Instance["TXT_Quit"], save.Hear);
	}

	string Question => copied is { } time
		? TextManager.Instance.Fill("TXT_SaveDamaged", $"{Name(time)} {time.ToString("HH:mm", CultureInfo.InvariantCulture)}")
		: TextManager.Instance["TXT_SaveLost"];

	/// <summary>A day of the last week has its name.</summary>
	static string Name(DateTime day) => (TimeHelper.LocalTime.Date - day.Date).Days is >= 0 and < 7
		? TextManager.Instance["TXT_Weekdays"][(int)day.DayOfWeek]
		: day.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

	void Hear(bool yes)
	{
		asked = null;
		if (yes)
			agreed.SetResult();
		else
			Application.QuitGame();
	}
}
