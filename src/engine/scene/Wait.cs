namespace Engine;

/// <summary>Conditions that a coroutine can yield to wait for.</summary>
public static class Wait
{
	internal sealed record Time(float Until);

	internal sealed record Condition(Func<bool> Test);

	internal sealed record FrameEnd;

	static readonly FrameEnd frameEnd = new();

	/// <summary>Waits for a number of seconds in game time.</summary>
	public static object Seconds(float seconds) => new Time(Clock.Now + seconds);

	/// <summary>Waits until a condition is true. If the condition is already true, the coroutine continues immediately.</summary>
	public static object Until(Func<bool> condition) => new Condition(condition);

	/// <summary>Waits until all late updates of this frame have run.</summary>
	public static object EndOfFrame => frameEnd;
}
