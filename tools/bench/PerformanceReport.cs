using Tests;

namespace Bench;

/// <summary>The measurements of an <see cref="AutoPlayer"/> in the real game.</summary>
sealed class PerformanceReport
{
	/// <summary>
	/// When the first frame of the hub was drawn, as a <see cref="System.Diagnostics.Stopwatch"/> timestamp. All processes share this clock.
	/// </summary>
	public long HubShownAt { get; set; }

	/// <summary>How long the main thread was busy until the hub appeared, in seconds.</summary>
	public double ThreadTimeUntilHub { get; set; }

	/// <summary>All frames since the hub appeared. Each is measured from the end of the previous frame's updates.</summary>
	public List<FrameCost> Frames { get; init; } = new(1 << 15);

	/// <summary>The maximum memory of the game in the hub, in bytes.</summary>
	public long HubMemory { get; set; }

	/// <summary>The part of the hub's memory that isn't shared with other programs, in bytes.</summary>
	public long HubPrivateMemory { get; set; }

	public long MatchMemory { get; set; }

	/// <summary>The memory of the game back in the hub after the match, in bytes.</summary>
	public long MemoryAfterMatch { get; set; }

	/// <summary>
	/// How much of the memory consists of libraries that are shared with other programs, such as the runtime and the graphics driver; in
	/// bytes.
	/// </summary>
	public long SharedLibraries { get; set; }
}
