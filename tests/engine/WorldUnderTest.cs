using Base;
using Engine;

namespace Tests;

/// <summary>An empty scene that records the events of its components and all logged errors.</summary>
public abstract class WorldUnderTest : IDisposable
{
	protected readonly List<string> Events = [], Errors = [];

	protected WorldUnderTest()
	{
		World.Clear();
		Clock.Scale = 1;
		Log.Written += Note;
	}

	void Note(string kind, string text)
	{
		if (kind == "error")
			Errors.Add(text);
	}

	/// <summary>Creates a node with a component that records each call of its event methods.</summary>
	protected EventRecorder CreateRecorder(string name, Node? parent = null, Action<string>? then = null) =>
		(EventRecorder)Node.Create(name, parent).Add(new EventRecorder
		{
			Tell = hook =>
			{
				Events.Add($"{name} {hook}");
				then?.Invoke(hook);
			},
		});

	/// <summary>Returns the recorded events and clears the list.</summary>
	protected string TakeEvents()
	{
		var all = string.Join(", ", Events);
		Events.Clear();
		return all;
	}

	/// <summary>Runs a number of frames of equal length.</summary>
	protected static void Frames(int count = 1)
	{
		for (; count > 0; count--)
			World.Frame(0.02f);
	}

	public void Dispose()
	{
		World.Clear();
		Clock.Scale = 1;
		Log.Written -= Note;
	}

	protected sealed class EventRecorder : Component
	{
		public Action<string>? Tell;

		public Node? Friend { get; set; }

		protected override void OnCreated() => Tell?.Invoke("created");

		protected override void OnEnabled() => Tell?.Invoke("enabled");

		protected override void OnStarted() => Tell?.Invoke("started");

		protected override void OnUpdate() => Tell?.Invoke("update");

		protected override void OnLateUpdate() => Tell?.Invoke("late");

		protected override void OnDisabled() => Tell?.Invoke("disabled");

		protected override void OnDestroyed() => Tell?.Invoke("destroyed");
	}
}
