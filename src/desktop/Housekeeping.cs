using System.Runtime.InteropServices;
using Engine;
using ZT4.Client;

namespace Desktop;

/// <summary>
/// Collects all garbage and gives free memory back at the cuts to the hub and into a match, where much has just been loaded and
/// nobody misses a frame. A collection during the match then finds little that is new, and is short.
/// </summary>
sealed partial class Housekeeping
{
	string shown = "";
	bool due;

	[LibraryImport("libc")]
	private static partial int malloc_trim(nuint keep);

	public static void Start() => World.LateUpdated += new Housekeeping().Frame;

	// One frame after the cut: what the new screen needs is only loaded when it is first drawn.
	void Frame()
	{
		if (due)
			Tidy();
		var view = ViewManager.Instance.CurrentViewID;
		due = view != shown && view is ViewID.MainView or ViewID.CourtPreview;
		// Read while an opponent is looked for, or the first run-up and each new kind of dive would wait for its file.
		if (view != shown && view == ViewID.MatchView)
			_ = Task.Run(static () => Assets.LoadAll<Clip>(AnimationManager.ClipFolder));
		shown = view;
	}

	static void Tidy()
	{
		GC.Collect();
		if (OperatingSystem.IsLinux())
			_ = malloc_trim(0);
	}
}
