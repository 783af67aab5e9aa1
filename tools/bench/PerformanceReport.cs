using Tests;

namespace Bench;

/// <summary>What a <see cref="AutoPlayer"/> has seen of the real program.</summary>
sealed class PerformanceReport
{
	/// <summary>When the hub's first frame had been drawn, by the stopwatch that all processes share.</summary>
	public long HubShownAt { get; set; }

	/// <summary>Seconds that the main thread has worked by then.</summary>
	public double ThreadTimeUntilHub { get; set; }

	/// <summary>From the hub on. Each reaches from the end of one frame's updates to the end of the next one's.</summary>
	public List<FrameCost> Frames { get; init; } = new(1 << 15);

	/// <summary>The most that the process held, in bytes.</summary>
	public long HubMemory { get; set; }

	/// <summary>The part of it that no other program shares.</summary>
	public long HubPrivateMemory { get; set; }

	public long MatchMemory { get; set; }

	/// <summary>Back in the hub after the match.</summary>
	public long MemoryAfterMatch { get; set; }

	/// <summary>The part of it that is files of the runtime and the drawing driver, shared with other programs.</summary>
	public long SharedLibraries { get; set; }
}
