/*
 * Checks when the animation manager raises events that are tied to a state, and that the movements
 * of a match have clips. xUnit creates the class anew for each test case, so each gets its own
 * CoreUnderTest and disposes of it afterwards. The figures are plain nodes with an Animator, and
 * their time only advances through the test's own Update calls.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public sealed class AnimationTests : IDisposable
{
	readonly CoreUnderTest core = new();

	public void Dispose() => core.Dispose();

	static Animator CreateFigure()
	{
		var animator = Node.Create("Figure").Add<Animator>();
		animator.Folder = AnimationManager.ClipFolder;
		animator.Play("gk_ready");
		return animator;
	}

	/// <summary>
	/// Events after the end of a clip are raised at its end. A missing clip counts as half a second long, so that the game never waits
	/// forever.
	/// </summary>
	[Theory]
	[InlineData("st_ready", 0.2f, 0.2f)]
	[InlineData("gk_takeoff_45", 99, -1)]
	[InlineData("no such state", 99, 0.5f)]
	public void An_animation_event_is_raised_once_and_only_for_the_animated_player(string state, float seconds, float expected)
	{
		var manager = AnimationManager.Instance;
		Animator first = CreateFigure(), second = CreateFigure();
		List<float> calls = [];
		var time = 0f;
		var animationEvent = new AnimationEventInfo(first, state, seconds, _ => calls.Add(time));
		manager.AddAnimationEvent(animationEvent);
		first.Play(state);
		second.Play(state);
		for (; time < 1; time += 0.01f)
		{
			second.Update(0.01f);
			first.Update(0.01f);
			// Both figures are updated before the event is removed. If the second figure raised it
			// too, calls would hold two entries and Assert.Single would fail.
			if (calls.Count > 0)
				manager.RemoveAnimationEvent(animationEvent);
		}
		// A negative expectation stands for the clip's own length: an event at 99 seconds must
		// come at the end of gk_takeoff_45.
		Assert.Equal(expected < 0 ? manager.GetClip(first, state)!.Length : expected, Assert.Single(calls), 0.02f);
	}

	[Fact]
	public void Every_movement_in_a_match_has_an_animation_clip()
	{
		var manager = AnimationManager.Instance;
		var states = Enum.GetValues<AnimationId>().Where(id => id is >= AnimationId.GkReady and <= AnimationId.PlayerGameWinLoop
			or >= AnimationId.ShowUP1 and <= AnimationId.GkMoveToRight
			or >= AnimationId.StRoundWin01 and <= AnimationId.PlayerRoundLose04
			or AnimationId.ShooterReady or AnimationId.StShootPowerLowInplace or AnimationId.StShootPowerMediumInplace
			or AnimationId.StShootTimeUpInplace or AnimationId.stSootPowerLevel3Inplace or AnimationId.PlayerGameLoseLoop);
		Nothing.In(states.Where(id => manager.GetClip(null, (int)id) == null).Select(id => manager.AnimationIdToName(id)));
	}
}
