using Engine;

namespace ZT4.Client;

/// <summary>Shows a notification when something in the game is ready, such as new energy, while the game is in the background.</summary>
public sealed class Reminders : Singleton<Reminders>
{
	readonly List<(long Due, string Text)> reminders = [];
	Timer? checkTimer;

	/// <summary>Schedules notifications when the game moves to the background.</summary>
	public void OnFocusLost()
	{
		OnFocusGained();
		if (!Archive.GetSendNotification())
			return;
		AddReminder(DataCenter.Instance.Login.LeagueRewardMaxRemainTime(), Texts.LeagueBonusReady);
		AddReminder(ActivityManager.Instance.GetNextAmEnergyOpenTime(), Texts.MiddayEnergyReady);
		AddReminder(ActivityManager.Instance.GetNextPmEnergyOpenTime(), Texts.EveningEnergyReady);
		if (reminders.Count > 0)
			checkTimer = Timer.Register(1, ShowDueReminders, isLooped: true, useRealTime: true);
	}

	/// <summary>Cancels all notifications when the player returns to the game.</summary>
	public void OnFocusGained()
	{
		checkTimer?.Cancel();
		checkTimer = null;
		reminders.Clear();
		Device.Shell.Notice = "";
	}

	/// <summary>Adds a notification that is shown while the game is in the background.</summary>
	void AddReminder(long seconds, string text)
	{
		if (seconds > 0)
			reminders.Add((Now + seconds, text));
	}

	static long Now => Clock.Utc.ToUnixTimeSeconds();

	void ShowDueReminders()
	{
		foreach (var (due, text) in reminders)
			if (due <= Now)
				Device.Shell.Notice = TextManager.Instance[text];
		reminders.RemoveAll(static a => a.Due <= Now);
	}
}
