namespace Engine;

/// <summary>What a routine can wait for, beside null (the next frame) and another routine.</summary>
public static class Wait
{
	internal sealed record Time(float Until);

	internal sealed record Condition(Func<bool> Test);

	internal sealed record FrameEnd;

	static readonly FrameEnd frameEnd = new();

	/// <summary>Scaled seconds.</summary>
	public static object Seconds(float seconds) => new Time(Clock.Now + seconds);

	/// <summary>Goes on at once when it already holds.</summary>
	public static object Until(Func<bool> condition) => new Condition(condition);

	/// <summary>After this frame's late updates.</summary>
	public static object EndOfFrame => frameEnd;
}
