using System.Collections;
using Base;

namespace Engine;

/// <summary>
/// A coroutine: a method that runs over several frames. It can yield null to wait for the next frame, a condition from <see cref="Wait"/>,
/// or another coroutine to wait for its end.
/// </summary>
public sealed class Routine
{
	static readonly List<Routine> routines = [];
	static readonly List<Routine> runningRoutines = [];

	readonly Stack<IEnumerator> iterators = [];
	readonly Component? owner;
	readonly Action<Exception>? onFault;
	object? awaited;
	int lastFrame;
	bool isStepping;

	public bool Done { get; private set; }

	Routine(IEnumerator first, Component? owner, Action<Exception>? onFault)
	{
		iterators.Push(first);
		(this.owner, this.onFault) = (owner, onFault);
	}

	/// <summary>Starts a coroutine and runs it until it first has to wait.</summary>
	/// <param name="owner">
	/// The component that owns the coroutine, or null. If the owner is destroyed or its node becomes inactive, the coroutine stops
	/// </param>
	/// <param name="onFault">Called if the coroutine throws an exception</param>
	public static Routine Start(IEnumerator steps, Component? owner = null, Action<Exception>? onFault = null)
	{
		var routine = new Routine(steps, owner, onFault);
		if (owner is { Gone: true } or { Node.ActiveInTree: false })
		{
			Log.Warn($"{owner.GetType().Name} on {owner.Node.Path} can't start a coroutine because it isn't active");
			routine.Done = true;
			return routine;
		}
		if (owner != null)
			(owner.Routines ??= []).Add(routine);
		routines.Add(routine);
		routine.Step();
		return routine;
	}

	/// <summary>Stops the coroutine. If a coroutine calls this on itself, it continues until its next yield.</summary>
	public void Stop()
	{
		if (Done)
			return;
		Done = true;
		routines.Remove(this);
		owner?.Routines?.Remove(this);
		if (!isStepping)
			Unwind();
	}

	/// <summary>Disposes all unfinished iterators, which runs their finally blocks.</summary>
	void Unwind()
	{
		while (iterators.TryPop(out var step))
			if (step is IDisposable disposable)
				Fault.Guard(static disposable => disposable.Dispose(), disposable, "Stopping a coroutine");
	}

	// Skip coroutines that were started earlier in this frame, because they have already run.
	internal static void RunAll() => Run(static r => r.awaited is not Wait.FrameEnd && r.lastFrame != Clock.FrameCount);

	internal static void RunFrameEnd() => Run(static r => r.awaited is Wait.FrameEnd);

	static void Run(Func<Routine, bool> filter)
	{
		runningRoutines.Clear();
		runningRoutines.AddRange(routines);
		foreach (var routine in runningRoutines)
			if (!routine.Done && filter(routine))
				routine.Step();
	}

	internal static void StopAll()
	{
		foreach (var routine in routines.ToArray())
			routine.Stop();
	}

	bool Ready() => awaited switch
	{
		Wait.Time time => Clock.Now >= time.Until,
		Wait.Condition condition => condition.Test(),
		Routine other => other.Done,
		_ => true,
	};

	void Step()
	{
		isStepping = true;
		try
		{
			if (Ready())
				Advance();
		}
		catch (Exception e)
		{
			Fault.Report(e, owner == null ? "Coroutine" : $"Coroutine of {owner.GetType().Name} on {owner.Node.Path}");
			Stop();
			onFault?.Invoke(e);
		}
		isStepping = false;
		if (Done)
			Unwind();
	}

	/// <summary>Runs the coroutine until it has to wait.</summary>
	void Advance()
	{
		lastFrame = Clock.FrameCount;
		while (!Done)
		{
			var step = iterators.Peek();
			if (!step.MoveNext())
			{
				iterators.Pop();
				if (iterators.Count == 0)
					Stop();
			}
			else if ((awaited = step.Current) is IEnumerator inner)
				iterators.Push(inner);
			else if (Done || awaited is not (Routine or Wait.Condition) || !Ready())
				return;
		}
	}
}
