namespace Server;

/// <summary>Things to do at a set time.</summary>
sealed class Agenda(TimeProvider time)
{
	readonly PriorityQueue<Alarm, (long Time, long Order)> alarms = new();
	long order;

	public sealed class Alarm
	{
		internal Action? Ring;

		public void Cancel() => Ring = null;
	}

	/// <param name="seconds">From now.</param>
	public Alarm In(double seconds, Action action) => AtMilliseconds(Now + (long)(seconds * 1000), action);

	/// <param name="time">In Unix seconds.</param>
	public Alarm At(long time, Action action) => AtMilliseconds(time * 1000, action);

	Alarm AtMilliseconds(long milliseconds, Action action)
	{
		var alarm = new Alarm { Ring = action };
		alarms.Enqueue(alarm, (milliseconds, order++));
		return alarm;
	}

	long Now => time.GetUtcNow().ToUnixTimeMilliseconds();

	/// <summary>The next action whose time has come, or null.</summary>
	public Action? Due()
	{
		while (alarms.TryPeek(out var alarm, out var when) && (alarm.Ring == null || when.Time <= Now))
		{
			alarms.Dequeue();
			if (alarm.Ring is { } action)
				return action;
		}
		return null;
	}
}
