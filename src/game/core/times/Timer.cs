using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Calls a function after a delay, once or repeatedly.</summary>
public sealed class Timer
{
	static int index;

	readonly Action? onComplete;
	readonly Action<float>? onUpdate;
	readonly Component? owner;
	float startTime, lastUpdateTime;
	float? elapsedBeforeCancel, elapsedBeforePause;

	public string Name { get; private set; }

	/// <summary>The delay, in seconds.</summary>
	public float duration { get; private set; }

	public bool isLooped { get; private set; }

	public bool isCompleted { get; private set; }

	/// <summary>Whether the timer runs in real time, even while the game is paused or in slow motion.</summary>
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

	/// <summary>Starts a timer.</summary>
	/// <param name="duration">The delay, in seconds</param>
	/// <param name="onUpdate">Called in each rendered frame with the elapsed time, in seconds</param>
	/// <param name="autoDestroyOwner">The component whose destruction cancels the timer</param>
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

	/// <summary>Whether a new second has begun in this rendered frame, so that countdowns must update their text.</summary>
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
