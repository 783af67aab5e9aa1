using Engine;

namespace ZT4.Client;

/// <summary>Tells a player who has gone to another window what has become ready for him. Each thing is told once.</summary>
public sealed class Reminders : Singleton<Reminders>
{
	readonly List<(long Due, string Text)> awaited = [];
	Timer? watch;

	/// <summary>He goes: notes what will be ready, and when.</summary>
	public void Leave()
	{
		Return();
		if (!Archive.GetSendNotification())
			return;
		Await(DataCenter.Instance.Login.LeagueRewardMaxRemainTime(), Texts.LeagueBonusReady);
		Await(ActivityManager.Instance.GetNextAmEnergyOpenTime(), Texts.MiddayEnergyReady);
		Await(ActivityManager.Instance.GetNextPmEnergyOpenTime(), Texts.EveningEnergyReady);
		if (awaited.Count > 0)
			watch = Timer.Register(1, Look, isLooped: true, useRealTime: true);
	}

	/// <summary>He is back and sees for himself.</summary>
	public void Return()
	{
		watch?.Cancel();
		watch = null;
		awaited.Clear();
		Device.Shell.Notice = "";
	}

	/// <param name="seconds">from now; 0 for what is ready already, or does not come</param>
	void Await(long seconds, string text)
	{
		if (seconds > 0)
			awaited.Add((Now + seconds, text));
	}

	static long Now => Clock.Utc.ToUnixTimeSeconds();

	void Look()
	{
		foreach (var (due, text) in awaited)
			if (due <= Now)
				Device.Shell.Notice = TextManager.Instance[text];
		awaited.RemoveAll(static a => a.Due <= Now);
	}
}
