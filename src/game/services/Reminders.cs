using Engine;

namespace ZT4.Client;

/// <summary>Tells a player who has gone to another window what has become ready for him. Each thing is told once.</summary>
public sealed class Reminders : Singleton<Reminders>
{
	readonly List<(long Due, string Text)> reminders = [];
	Timer? watch;

	/// <summary>He goes: notes what will be ready, and when.</summary>
	public void OnFocusLost()
	{
		OnFocusGained();
		if (!Archive.GetSendNotification())
			return;
		AddReminder(DataCenter.Instance.Login.LeagueRewardMaxRemainTime(), Texts.LeagueBonusReady);
		AddReminder(ActivityManager.Instance.GetNextAmEnergyOpenTime(), Texts.MiddayEnergyReady);
		AddReminder(ActivityManager.Instance.GetNextPmEnergyOpenTime(), Texts.EveningEnergyReady);
		if (reminders.Count > 0)
			watch = Timer.Register(1, ShowDueReminders, isLooped: true, useRealTime: true);
	}

	/// <summary>He is back and sees for himself.</summary>
	public void OnFocusGained()
	{
		watch?.Cancel();
		watch = null;
		reminders.Clear();
		Device.Shell.Notice = "";
	}

	/// <param name="seconds">from now; 0 for what is ready already, or does not come</param>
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
