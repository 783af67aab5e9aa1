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
		Log.Written += RecordError;
	}

	void RecordError(string kind, string text)
	{
		if (kind == "error")
			Errors.Add(text);
	}

	/// <summary>Creates a node with a component that records each call of its event methods.</summary>
	protected EventRecorder CreateRecorder(string name, Node? parent = null, Action<string>? onEvent = null) =>
		(EventRecorder)Node.Create(name, parent).Add(new EventRecorder
		{
			Record = eventName =>
			{
				Events.Add($"{name} {eventName}");
				onEvent?.Invoke(eventName);
			},
		});

	/// <summary>Returns the recorded events and clears the list.</summary>
	protected string TakeEvents()
	{
		var events = string.Join(", ", Events);
		Events.Clear();
		return events;
	}

	/// <summary>Runs a number of frames of equal length.</summary>
	protected static void RunFrames(int count = 1)
	{
		for (; count > 0; count--)
			World.Frame(0.02f);
	}

	public void Dispose()
	{
		World.Clear();
		Clock.Scale = 1;
		Log.Written -= RecordError;
	}

	protected sealed class EventRecorder : Component
	{
		public Action<string>? Record;

		public Node? OtherNode { get; set; }

		protected override void OnCreated() => Record?.Invoke("created");

		protected override void OnEnabled() => Record?.Invoke("enabled");

		protected override void OnStarted() => Record?.Invoke("started");

		protected override void OnUpdate() => Record?.Invoke("update");

		protected override void OnLateUpdate() => Record?.Invoke("late");

		protected override void OnDisabled() => Record?.Invoke("disabled");

		protected override void OnDestroyed() => Record?.Invoke("destroyed");
	}
}
