using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Runs routines for code that is no component, and brings work from other threads to the main one.</summary>
public sealed class MonoHelper : MonoSingleton<MonoHelper>
{
	static readonly Queue<Action> tasks = [];
	static event Action? updateEvent;
	static event Action? fixedUpdateEvent;

	/// <summary>Makes the helper, so that other threads can reach it.</summary>
	public static void Init() => _ = Instance;

	/// <summary>From any thread: runs on the main one in the next rendered frame, whatever the game's state is.</summary>
	public static void AddTaskToMainThread(Action action)
	{
		lock (tasks)
			tasks.Enqueue(action);
	}

	/// <summary>Outlives views and windows.</summary>
	public static Routine StartRoutine(IEnumerator steps) => Routine.Start(steps, Instance);

	/// <summary>Calls back that many rendered frames from now; at once for none.</summary>
	public static void WaitFrame(int frameCount, Action? callback)
	{
		StartRoutine(Wait());

		IEnumerator Wait()
		{
			for (; frameCount > 0; frameCount--)
				yield return null;
			callback?.Invoke();
		}
	}

	public static void AddUpdateListener(Action listener)
	{
		Init();
		updateEvent += listener;
	}

	protected override void OnUpdate()
	{
		Raise(updateEvent);
		while (Next() is { } task)
			Fault.Guard(task, "A task from another thread");
	}

	protected override void OnFixedStep() => Raise(fixedUpdateEvent);

	protected override void OnQuit()
	{
		base.OnQuit();
		(updateEvent, fixedUpdateEvent) = (null, null);
		lock (tasks)
			tasks.Clear();
	}

	static Action? Next()
	{
		lock (tasks)
			return tasks.TryDequeue(out var task) ? task : null;
	}

	static void Raise(Action? listeners)
	{
		foreach (var listener in Delegate.EnumerateInvocationList(listeners))
			Fault.Guard(listener, "A listener to frames");
	}
}
