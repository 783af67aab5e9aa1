using System.Collections;
using Common;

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
	object? waiting;
	int stepped;

	public bool Done { get; private set; }

	Routine(IEnumerator first, Component? owner)
	{
		steps.Push(first);
		this.owner = owner;
	}

	/// <summary>Runs the first stretch at once.</summary>
	/// <param name="owner">the routine ends with it; null lets it run on until its end</param>
	public static Routine Start(IEnumerator steps, Component? owner = null)
	{
		var routine = new Routine(steps, owner);
		if (owner is { Active: false })
		{
			Log.Warn($"{owner.GetType().Name} on {owner.Node.Path} is not active and cannot start a routine");
			routine.Done = true;
			return routine;
		}
		(owner?.Routines ?? (owner == null ? null : owner.Routines = []))?.Add(routine);
		all.Add(routine);
		routine.Step();
		return routine;
	}

	public void Stop()
	{
		if (Done)
			return;
		Done = true;
		all.Remove(this);
		owner?.Routines?.Remove(this);
		while (steps.TryPop(out var step))
			(step as IDisposable)?.Dispose();
	}

	// What began earlier in this frame has had its turn.
	internal static void RunAll() => Run(static r => r.waiting is not Wait.FrameEnd && r.stepped != Clock.FrameCount);

	internal static void RunFrameEnd() => Run(static r => r.waiting is Wait.FrameEnd);

	static void Run(Func<Routine, bool> which)
	{
		pass.Clear();
		pass.AddRange(all);
		foreach (var routine in pass)
			if (!routine.Done && which(routine) && routine.Ready())
				routine.Step();
	}

	internal static void StopAll()
	{
		foreach (var routine in all.ToArray())
			routine.Stop();
	}

	bool Ready() => waiting switch
	{
		Wait.Time time => time.Over,
		Wait.Condition condition => condition.Test(),
		Routine other => other.Done,
		_ => true,
	};

	void Step()
	{
		stepped = Clock.FrameCount;
		try
		{
			while (!Done)
			{
				var step = steps.Peek();
				if (!step.MoveNext())
				{
					if (Done)
						return;
					steps.Pop();
					if (steps.Count > 0)
						continue;
					Stop();
					return;
				}
				if (Done)
					return;

				waiting = step.Current;
				if (waiting is IEnumerator inner)
					steps.Push(inner);
				else if (waiting is Routine { Done: true } || waiting is Wait.Condition condition && condition.Test())
					continue;
				else
					return;
			}
		}
		catch (Exception e)
		{
			Log.Error(e, $"a routine of {owner?.GetType().Name ?? "the game"}");
			Stop();
		}
	}
}
