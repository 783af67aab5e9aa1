using System.Runtime.InteropServices;
using Engine;
using ZT4.Client;

namespace Desktop;

/// <summary>
/// Frees memory when the screen changes to the hub or a match, where a short pause isn't noticeable. Garbage collections during the match
/// are then faster, because there is little left to collect.
/// </summary>
sealed partial class MemoryCleanup
{
	/// <summary>How many portraits can be released before a cleanup. Each uses half a megabyte.</summary>
	const int MaxPortraits = 16;

	/// <summary>How many frames the closing animation of a window takes.</summary>
	const int WindowCloseFrames = 30;

	/// <summary>
	/// How many frames to wait between the garbage collection and returning memory to the system. Textures of the previous screen are only
	/// released during that time.
	/// </summary>
	const int TrimAfter = 90;

	string shown = "";
	int due;

	/// <summary>
	/// Whether portraits were released. They are in unmanaged memory, so the garbage collector doesn't know how much it can free.
	/// </summary>
	bool portraits;

	/// <summary>
	/// Whether memory is returned to the system. Not after a match, because the graphics driver would request it again immediately and
	/// delay the hub.
	/// </summary>
	bool trims;

	[LibraryImport("libc")]
	private static partial int malloc_trim(nuint keep);

	public static void Start() => World.LateUpdated += new MemoryCleanup().Frame;

	// Wait a few frames after the screen has changed, because it loads its content when it's first drawn. The collection runs in the
	// background.
	void Frame()
	{
		if (due > 0)
			Clean(--due);
		var view = ViewManager.Instance.CurrentViewID;
		if (view != shown && view is ViewID.MainView or ViewID.CourtPreview or ViewID.GamePreview)
			(due, trims) = (TrimAfter + 2, shown != ViewID.ResultView);
		// Also clean up while the player views many profiles in a row without returning to the hub. Wait until the last window has closed.
		if (HeadSculpture.Instance is { ReleasedPortraits: > MaxPortraits } heads && due == 0)
			(due, portraits, heads.ReleasedPortraits) = (TrimAfter + WindowCloseFrames, true, 0);
		// Load all animations while the player waits for an opponent. Otherwise, the first run-up and each new dive would cause a delay.
		if (view != shown && view == ViewID.MatchView)
			_ = Task.Run(static () => Assets.LoadAll<Clip>(AnimationManager.ClipFolder));
		shown = view;
	}

	void Clean(int framesLeft)
	{
		if (framesLeft == TrimAfter)
		{
			GC.Collect(2, portraits ? GCCollectionMode.Forced : GCCollectionMode.Optimized, blocking: false);
			portraits = false;
		}
		if (framesLeft == 0 && trims && OperatingSystem.IsLinux())
			_ = malloc_trim(0);
	}
}
