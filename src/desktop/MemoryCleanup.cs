using System.Runtime.InteropServices;
using Engine;
using ZT4.Client;

namespace Desktop;

/// <summary>
/// Runs a garbage collection when the game switches to the hub or a match, where a short pause isn't noticeable. This makes long pauses
/// during the match less likely.
/// </summary>
sealed partial class MemoryCleanup
{
	/// <summary>
	/// How many unused player portraits may stay in memory before a garbage collection frees them. Each uses half a megabyte.
	/// </summary>
	const int MaxPortraits = 16;

	/// <summary>The duration of a window's closing animation, in frames.</summary>
	const int WindowCloseFrames = 30;

	/// <summary>
	/// How long to wait after the garbage collection before returning memory to the system, in frames. The textures of the previous screen are
	/// released during that time.
	/// </summary>
	const int TrimDelay = 90;

	string lastView = "";
	int countdown;

	/// <summary>
	/// Whether the next garbage collection is forced. This is needed to free portraits, because the garbage collector doesn't see how much
	/// unmanaged memory they use.
	/// </summary>
	bool forceCollection;

	/// <summary>
	/// Whether to return free memory to the system after the garbage collection. This isn't done after a match, because the hub needs the
	/// memory again immediately.
	/// </summary>
	bool returnsMemory;

	[LibraryImport("libc")]
	private static partial int malloc_trim(nuint pad);

	public static void Start() => World.LateUpdated += new MemoryCleanup().Frame;

	// Start the garbage collection a few frames after the screen has changed, when the new screen has loaded its content.
	void Frame()
	{
		if (countdown > 0)
			Clean(--countdown);
		var view = ViewManager.Instance.CurrentViewID;
		if (view != lastView && view is ViewID.MainView or ViewID.CourtPreview or ViewID.GamePreview)
			(countdown, returnsMemory) = (TrimDelay + 2, lastView != ViewID.ResultView);
		// The chat, the clubs and the rankings show many portraits of players. Free their memory after such a window has been closed, but wait
		// for the closing animation, which would otherwise stutter.
		if (HeadSculpture.Instance is { ReleasedPortraits: > MaxPortraits } heads && countdown == 0)
			(countdown, forceCollection, heads.ReleasedPortraits) = (TrimDelay + WindowCloseFrames, true, 0);
		lastView = view;
	}

	void Clean(int framesLeft)
	{
		if (framesLeft == TrimDelay)
		{
			GC.Collect(2, forceCollection ? GCCollectionMode.Forced : GCCollectionMode.Optimized, blocking: false);
			forceCollection = false;
		}
		if (framesLeft == 0 && returnsMemory && OperatingSystem.IsLinux())
			_ = malloc_trim(0);
	}
}
