namespace ZT4.Client;

/// <summary>A task that runs after a delay in logic time.</summary>
public sealed class LogicFrameTask
{
	/// <summary>The delay, in milliseconds of logic time.</summary>
	public uint Duration { get; init; }

	public Action? Task { get; set; }
}
