/*
 * Tests how the animator plays, blends and loops clips and raises their events. The constructor
 * gives a figure with a single bone four small clips, and each test plays them by name, advances
 * time with Update and reads the bone's X position or the raised events. Nothing moves between
 * updates, so the tests control time exactly.
 */
using Engine;

namespace Tests;

public sealed class AnimatorTests
{
	readonly Node bone = new("Bone");
	readonly Animator animator;

	public AnimatorTests()
	{
		var figure = new Node("Figure");
		bone.SetParent(figure);
		animator = figure.Add<Animator>();
		animator.SetClip("once", Move(2, 0, 2));
		animator.SetClip("loop", Move(2, 0, 2) with { Loop = true });
		animator.SetClip("at 10", Move(1, 10, 10));
		animator.SetClip("at 20", Move(4, 20, 20));
	}

	/// <summary>
	/// Two keys, at 0 s and at the end, move the bone along X. In "once" its X therefore equals the
	/// seconds played.
	/// </summary>
	static Clip Move(float length, float from, float to) => new("", length, [new("Bone", TrackKind.Position, [0, length], [from, 0, 0, to, 0, 0])]);

	float BonePosition => bone.Position.X;

	[Fact]
	public void The_length_of_an_animation_is_available_as_soon_as_it_starts()
	{
		animator.Play("once", 0.25f);
		// The length is known at once, but the bone waits for Update. The start is a share of the
		// length: 0.25 * 2 s = 0.5 s.
		Assert.Equal((2, 0), (animator.Length, BonePosition));
		animator.Update(0);
		Assert.Equal(0.5f, BonePosition);
		animator.Update(9);
		Assert.Equal(2, BonePosition);
		animator.Play("no such state");
		Assert.Equal(0.5f, animator.Length);
	}

	[Fact]
	public void An_interrupted_cross_fade_continues_from_the_current_pose()
	{
		animator.Play("at 10");
		// The fade time is a share of the new clip's length, 0.25 * 4 s = 1 s, so after 0.5 s the
		// bone is halfway between 10 and 20.
		animator.CrossFade("at 20", 0.25f);
		animator.Update(0.5f);
		Assert.Equal(15, BonePosition);

		// This fade lasts 0.5 * 2 s = 1 s and starts from the blended 15, not from 10 or 20.
		animator.CrossFade("once", 0.5f);
		animator.Update(0);
		Assert.Equal(15, BonePosition);
		animator.Update(0.5f);
		Assert.Equal((15 + 0.5f) / 2, BonePosition);
		animator.Update(0.5f);
		Assert.Equal(1, BonePosition);
	}

	/// <summary>The clip has event "b" at 0 s, "c" at 0.5 s, "a" at 1.5 s and "d" at its end. A "|" marks the end of each update.</summary>
	[Theory]
	[InlineData("once", 0, 1, new[] { 0, 0.1f, 0.4f, 9, 9 }, "|b|c|ad||")]
	[InlineData("once", 0.5f, 1, new[] { 9f }, "ad|")]
	[InlineData("once", 1, -1, new[] { 1f, 9, 9 }, "a|cb||")]
	[InlineData("loop", 0, 1, new[] { 1.75f, 3 }, "bca|bdcabdc|")]
	[InlineData("loop", 0, 0.5f, new[] { 2f, 2, 1 }, "bc|abd|c|")]
	public void Animation_events_are_raised_in_every_repetition_of_a_loop(string state, float start, float speed, float[] steps, string expected)
	{
		// Where a loop starts again, "b" at 0 s and "d" at 2 s fall on the same moment, and "b" is
		// expected first.
		var raisedEvents = "";
		foreach (var (name, second) in new[] { ('a', 1.5f), ('b', 0), ('c', 0.5f), ('d', 2) })
			animator.AddEvent(state, second, () => raisedEvents += name);
		animator.Speed = speed;
		animator.Play(state, start);
		foreach (var step in steps)
		{
			animator.Update(step);
			raisedEvents += "|";
		}
		Assert.Equal(expected, raisedEvents);
	}

	[Fact]
	public void Changing_the_animation_in_an_event_handler_skips_the_remaining_events_of_the_old_animation()
	{
		var raisedEvents = "";
		animator.AddEvent("loop", 1.5f, () => raisedEvents += "late");
		animator.AddEvent("loop", 0.2f, () => raisedEvents += "once ", once: true);
		// Update(5) would pass 1.5 s too, but this change at 1 s must drop "late".
		animator.AddEvent("loop", 1, () => animator.Play("at 10"));
		animator.Play("loop");
		animator.Update(5);
		animator.Play("loop");
		animator.Update(0.5f);
		Assert.Equal("once ", raisedEvents);
	}
}
