using Engine;
using ZT4.Client;

namespace Desktop;

/// <summary>
/// Loads all animations while the player waits for an opponent. Otherwise, the match would stutter when an animation is first played. The
/// match view doesn't do this itself, because it would slow down tests.
/// </summary>
static class AnimationPreloader
{
	static bool wasWaiting;

	public static void Start() => World.LateUpdated += Frame;

	static void Frame()
	{
		var isWaiting = ViewManager.Instance.CurrentViewID == ViewID.MatchView;
		if (isWaiting && !wasWaiting)
			_ = Task.Run(static () => Assets.LoadAll<Clip>(AnimationManager.ClipFolder));
		wasWaiting = isWaiting;
	}
}
