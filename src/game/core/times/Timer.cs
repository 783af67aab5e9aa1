using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Calls back after some seconds, once or again and again. It counts from its registration.</summary>
public sealed class Timer
{
	static int index;

	readonly Action? onComplete;
	readonly Action<float>? onUpdate;
	readonly Component? owner;
	float startTime, lastUpdateTime;
	float? elapsedBeforeCancel, elapsedBeforePause;

	public string Name { get; private set; }

	/// <summary>Seconds.</summary>
	public float duration { get; private set; }

	public bool isLooped { get; private set; }

	public bool isCompleted { get; private set; }

	/// <summary>Runs on when the game's time is slowed or stands still.</summary>
	public bool usesRealTime { get; }

	public bool isCancelled => elapsedBeforeCancel != null;

	public bool isPaused => elapsedBeforePause != null;

	public bool isOwnerDestroyed => owner is { Gone: true };

	public bool isDone => isCompleted || isCancelled || isOwnerDestroyed;

	Timer(float duration, Action? onComplete, string? name, Action<float>? onUpdate, bool isLooped, bool useRealTime, Component? owner)
	{
		Name = name ?? (index++).ToString();
		(this.duration, this.isLooped, usesRealTime) = (duration, isLooped, useRealTime);
		(this.onComplete, this.onUpdate, this.owner) = (onComplete, onUpdate, owner);
		startTime = lastUpdateTime = Now;
	}

	/// <param name="onUpdate">gets the seconds gone, once a rendered frame</param>
	/// <param name="autoDestroyOwner">the timer ends silently with it</param>
	public static Timer Register(float duration, Action? onComplete, string? name = null, Action<float>? onUpdate = null,
		bool isLooped = false, bool useRealTime = false, Component? autoDestroyOwner = null)
	{
		var timer = new Timer(duration, onComplete, name, onUpdate, isLooped, useRealTime, autoDestroyOwner);
		TimerManager.Ensure().Add(timer);
		return timer;
	}

	public static void Cancel(Timer? timer) => timer?.Cancel();

	public static Timer? GetTimerByName(string name) => TimerManager.Current?.Find(name);

	public static bool Contains(string name) => GetTimerByName(name) != null;

	/// <summary>True in the first rendered frame of each second. Countdowns write their text only then.</summary>
	public static bool UpdateSeconds => TimerManager.Ensure().SecondBegan;

	public void Cancel()
	{
		if (isDone)
			return;
		elapsedBeforeCancel = GetTimeElapsed();
		elapsedBeforePause = null;
	}

	public void Pause()
	{
		if (!isPaused && !isDone)
			elapsedBeforePause = GetTimeElapsed();
	}

	public void Resume()
	{
		if (!isDone)
			elapsedBeforePause = null;
	}

	public float GetTimeElapsed() =>
		isCompleted || Now >= startTime + duration ? duration : elapsedBeforeCancel ?? elapsedBeforePause ?? Now - startTime;

	public float GetTimeRemaining() => duration - GetTimeElapsed();

	float Now => usesRealTime ? Clock.RealNow : Clock.Now;

	internal void Update()
	{
		if (isDone)
			return;
		if (isPaused)
		{
			startTime += Now - lastUpdateTime;
			lastUpdateTime = Now;
			return;
		}
		lastUpdateTime = Now;
		if (onUpdate != null)
			Fault.Guard(onUpdate, GetTimeElapsed(), "A timer's update");
		if (isDone || Now < startTime + duration)
			return;
		if (onComplete != null)
			Fault.Guard(onComplete, "A timer");
		if (isLooped)
			startTime = Now;
		else
			isCompleted = true;
	}
}
