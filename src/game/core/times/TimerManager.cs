/*
 * Runs timers from one shared component, which Ensure creates on demand. Add only queues a timer;
 * OnUpdate then starts the queued ones, updates them and drops those that are done.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Updates all timers in each rendered frame.</summary>
public sealed class TimerManager : Component
{
	static TimerManager? current;

	List<Timer> timers = [], timersToAdd = [];
	int lastFrameTime;

	internal static TimerManager? Current => current.Live();

	internal static TimerManager Ensure() => Current ?? (current = Node.Create("TimerManager").Add<TimerManager>());

	/// <summary>
	/// From 3.98 to 4.01 this compares 4 with 3, until OnLateUpdate stores 4.
	/// </summary>
	internal bool SecondBegan => (int)Clock.Now != lastFrameTime;

	internal void Add(Timer timer) => timersToAdd.Add(timer);

	internal Timer? Find(string name) => timers.Find(t => t.Name == name) ?? timersToAdd.Find(t => t.Name == name);

	protected override void OnUpdate()
	{
		// Timers added during the loop below wait for the next update.
		timers.AddRange(timersToAdd);
		timersToAdd.Clear();
		for (var i = 0; i < timers.Count; i++)
			timers[i].Update();
		timers.RemoveAll(static t => t.isDone);
	}

	protected override void OnLateUpdate() => lastFrameTime = (int)Clock.Now;
}
