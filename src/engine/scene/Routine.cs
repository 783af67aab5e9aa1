using System.Collections;
using Base;

namespace Engine;

/// <summary>
/// Work spread over frames. The iterator yields what it waits for: null is the next frame, otherwise one of
/// <see cref="Wait"/>, another routine, or an iterator to run first.
/// </summary>
public sealed class Routine
{
	static readonly List<Routine> all = [];
	static readonly List<Routine> pass = [];

	readonly Stack<IEnumerator> steps = [];
	readonly Component? owner;
	readonly Action<Exception>? onFault;
	object? waiting;
	int stepped;
	bool stepping;

	public bool Done { get; private set; }

	Routine(IEnumerator first, Component? owner, Action<Exception>? onFault)
	{
		steps.Push(first);
		(this.owner, this.onFault) = (owner, onFault);
	}

	/// <summary>Runs the first stretch at once.</summary>
	/// <param name="owner">the routine ends with it; null lets it run on until its end</param>
	/// <param name="onFault">hears why the routine came to its end before its time</param>
	public static Routine Start(IEnumerator steps, Component? owner = null, Action<Exception>? onFault = null)
	{
		var routine = new Routine(steps, owner, onFault);
		if (owner is { Gone: true } or { Node.ActiveInTree: false })
		{
			Log.Warn($"{owner.GetType().Name} on {owner.Node.Path} is not active and cannot start a routine");
			routine.Done = true;
			return routine;
		}
		if (owner != null)
			(owner.Routines ??= []).Add(routine);
		all.Add(routine);
		routine.Step();
		return routine;
	}

	/// <summary>A routine that stops itself runs on to its next wait.</summary>
	public void Stop()
	{
		if (Done)
			return;
		Done = true;
		all.Remove(this);
		owner?.Routines?.Remove(this);
		if (!stepping)
			Unwind();
	}

	/// <summary>Runs the finally blocks of all that was under way.</summary>
	void Unwind()
	{
		while (steps.TryPop(out var step))
			if (step is IDisposable open)
				Fault.Guard(static open => open.Dispose(), open, "The end of a routine");
	}

	// What began earlier in this frame has had its turn.
	internal static void RunAll() => Run(static r => r.waiting is not Wait.FrameEnd && r.stepped != Clock.FrameCount);

	internal static void RunFrameEnd() => Run(static r => r.waiting is Wait.FrameEnd);

	static void Run(Func<Routine, bool> which)
	{
		pass.Clear();
		pass.AddRange(all);
		foreach (var routine in pass)
			if (!routine.Done && which(routine))
				routine.Step();
	}

	internal static void StopAll()
	{
		foreach (var routine in all.ToArray())
			routine.Stop();
	}

	bool Ready() => waiting switch
	{
		Wait.Time time => Clock.Now >= time.Until,
		Wait.Condition condition => condition.Test(),
		Routine other => other.Done,
		_ => true,
	};

	void Step()
	{
		stepping = true;
		try
		{
			if (Ready())
				Advance();
		}
		catch (Exception e)
		{
			Fault.Report(e, owner == null ? "A routine" : $"A routine of {owner.GetType().Name} on {owner.Node.Path}");
			Stop();
			onFault?.Invoke(e);
		}
		stepping = false;
		if (Done)
			Unwind();
	}

	/// <summary>Runs up to the next wait that is not over already.</summary>
	void Advance()
	{
		stepped = Clock.FrameCount;
		while (!Done)
		{
			var step = steps.Peek();
			if (!step.MoveNext())
			{
				steps.Pop();
				if (steps.Count == 0)
					Stop();
			}
			else if ((waiting = step.Current) is IEnumerator inner)
				steps.Push(inner);
			else if (Done || waiting is not (Routine or Wait.Condition) || !Ready())
				return;
		}
	}
}
