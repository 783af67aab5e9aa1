namespace ZT4.Client;

/// <summary>Something to do after some logic time.</summary>
public sealed class LogicFrameTask
{
	/// <summary>Logic milliseconds.</summary>
	public uint Duration { get; init; }

	public Action? Task { get; set; }
}
