using System.Runtime.InteropServices;
using Engine;
using ZT4.Client;

namespace Desktop;

/// <summary>
/// Collects all garbage at the cuts to the hub and into a match, where much has just been loaded and nobody misses a frame. A collection
/// during the match then finds little that is new, and is short. What pages full of portraits have drawn goes after a few of them.
/// After the start and before a match free memory is given back too.
/// </summary>
sealed partial class MemoryCleanup
{
	/// <summary>Half a megabyte each.</summary>
	const int MaxPortraits = 16;

	/// <summary>Frames in which a window closes.</summary>
	const int WindowCloseFrames = 30;

	/// <summary>Frames from the collection until what it has freed is given back. The pictures of the last screen are gone by then, too.</summary>
	const int TrimAfter = 90;

	string shown = "";
	int due;

	/// <summary>Portraits have been let go. To the collector they look like next to nothing, and it would see no need.</summary>
	bool portraits;

	/// <summary>Not after a match: the driver would ask for all of it again at once, which holds up the hub's first frames.</summary>
	bool trims;

	[LibraryImport("libc")]
	private static partial int malloc_trim(nuint keep);

	public static void Start() => World.LateUpdated += new MemoryCleanup().Frame;

	// A little after the cut: what the new screen needs is only loaded when it is first drawn. Garbage is collected beside the game.
	void Frame()
	{
		if (due > 0)
			Clean(--due);
		var view = ViewManager.Instance.CurrentViewID;
		if (view != shown && view is ViewID.MainView or ViewID.CourtPreview or ViewID.GamePreview)
			(due, trims) = (TrimAfter + 2, shown != ViewID.ResultView);
		// Page after page, without a way through the hub: what they have drawn goes as soon as the last one has left the screen.
		if (HeadSculpture.Instance is { LetGo: > MaxPortraits } heads && due == 0)
			(due, portraits, heads.LetGo) = (TrimAfter + WindowCloseFrames, true, 0);
		// Read while an opponent is looked for, or the first run-up and each new kind of dive would wait for its file.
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
