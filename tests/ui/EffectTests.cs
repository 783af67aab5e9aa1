/*
 * Checks sounds, animations, particles and image effects by building small nodes, running frames
 * and reading the resulting state or the painted quads. xUnit creates a new instance of the class
 * for every test case, so the screens field is fresh each time and Dispose ends it. UI nodes are
 * copied from inline templates to the main canvas, while scene effects are painted through a
 * camera that the test creates.
 */
using System.Numerics;
using Engine;
using ZT4.Client;

namespace Tests;

public class EffectTests : IDisposable
{
	readonly ScreensUnderTest screens = new();

	public void Dispose() => screens.Dispose();

	[Theory]
	[InlineData("CloseButton", SoundID.button_back)]
	[InlineData("StadiumEnterButton", SoundID.kick_ball)]
	[InlineData("BackSkillButton", SoundID.None)]
	[InlineData("Go", SoundID.Button_In)]
	public void The_sound_of_a_button_depends_on_its_name(string name, SoundID sound) =>
		Assert.Equal(sound, ButtonSounds.ChooseSound(name.ToLowerInvariant()));

	[Fact]
	public void A_button_grows_while_it_is_pressed()
	{
		// The template gives no position, and the press at the middle of the screen has to hit the
		// button.
		var node = Template.Parse("""<Button name="b" sprite="UI/kit/key-dark" size="100 100" with="ButtonAnimation"/>""").Copy(Canvas.Main!.Node);
		Pointer.Push(new(Screen.Size / 2, true, 0));
		screens.RunFrames(10);
		Assert.Equal(1.2f, node.LocalScale.X, 3);
		Pointer.Push(new(Screen.Size / 2, false, 0));
		screens.RunFrames(10);
		Assert.Equal(1, node.LocalScale.X, 3);
	}

	[Theory]
	[InlineData("", 0)]
	[InlineData("GrayImage.on=\"true\"", 1)]
	public void An_image_can_be_switched_between_colour_and_greyscale(string attribute, float expectedGray)
	{
		// The attribute text goes into the XML as it is, so the empty case tests a GrayImage
		// without the "on" attribute.
		var node = Template.Parse($"""<Image sprite="UI/kit/key-dark" with="GrayImage" {attribute}/>""").Copy(Canvas.Main!.Node);
		Assert.Equal(expectedGray, node.Get<Image>()!.Gray);
		foreach (var on in new[] { true, false })
		{
			node.Get<GrayImage>()!.On = on;
			Assert.Equal(on ? 1 : 0, node.Get<Image>()!.Gray);
		}
	}

	[Fact]
	public void All_smoke_particles_of_a_kick_start_with_the_same_animation_frame()
	{
		var kick = Node.Create("kick").Add<Particles>();
		kick.Path = "Effects/KickBall";
		kick.Play();
		kick.Step(0.01f);
		var camera = Node.Create("camera").Add<Camera>();
		camera.Node.Position = new(0, 0, -5);

		// Only the smoke has this colour.
		var smoke = SceneEffect.PaintAll(camera).Where(static q => (q.Colour with { A = 1 }) == Colour.Parse("#c9b08a"))
			.Select(static q => q.Uv).ToList();
		// With a single particle, the comparison of the texture areas below would prove nothing.
		Assert.True(smoke.Count > 1);
		Assert.Single(smoke.Distinct());
	}

	[Fact]
	public void An_animation_with_a_fixed_time_step_ignores_the_frame_rate()
	{
		var node = Node.Create("n");
		var animator = node.Add<Animator>();
		animator.SetClip("s", null);
		var play = node.Add<AnimationPlayEx>();
		(play.animTime, play.animHash) = (1, "s");
		// Thirty frames of 0.1 s last 3 s, but with animTime 1 the progress reaches 1 exactly in
		// frame 30. An animation that followed the frame duration would get there at another
		// frame.
		screens.RunFrames(29, 0.1f);
		Assert.NotEqual(1, animator.NormalizedTime);
		screens.RunFrames(1, 0.1f);
		Assert.Equal(1, animator.NormalizedTime);
	}

	[Fact]
	public void Particles_on_a_UI_element_are_drawn_on_the_canvas_and_not_in_the_scene()
	{
		var widget = Template.Parse("""<Node with="ColorBar" at="480 0"/>""").Copy(Canvas.Main!.Node);
		screens.Wait(2);

		var sparks = Canvas.Main.Paint().ToList();
		// The dot product of the left and bottom edges is 0 only if they meet at a right angle, so
		// a spark may be rotated but not skewed.
		Assert.All(sparks,
			static q => Assert.Equal(0,
				Vector2.Dot(Vector2.Normalize(q.UpperLeft - q.LowerLeft), Vector2.Normalize(q.LowerRight - q.LowerLeft)), 0.01f));
		var middles = sparks.Select(q => (q.LowerLeft + q.UpperRight) / 2).ToList();
		// Assert.All accepts an empty list, so the number of sparks has to be checked separately.
		Assert.True(middles.Count > 10);
		Assert.All(middles, at => Assert.InRange(Vector2.Distance(at, ClickTargets.Center(widget)), 0, 200));
		Assert.Empty(SceneEffect.PaintAll(Node.Create("Eye").Add<Camera>()));
	}

	[Fact]
	public void A_progress_bar_never_exceeds_its_background()
	{
		var bar = Template.Parse("""
			<ESlider sliderBg="@Bg" slider="@Fill">
				<Image name="Bg" size="200 20"/>
				<Image name="Fill" size="50 20"/>
			</ESlider>
			""").Copy(Canvas.Main!.Node).Get<ESlider>()!;
		// A share of 1.7 would make the bar 340 wide, but it stops at the 200 of the background. A
		// share of -1 gives 0.
		bar.SetParams(1.7f, "");
		Assert.Equal(200, bar.slider!.Node.Rect!.Width);
		bar.SetParams(-1, "");
		Assert.Equal(0, bar.slider.Node.Rect.Width);
	}

	[Fact]
	public void The_light_effect_that_moves_across_an_image_stays_inside_it()
	{
		var node = Template.Parse("""<Image sprite="UI/kit/button-gold-l" size="330 114" with="UIFlowLight"/>""").Copy(Canvas.Main!.Node);
		var (flow, canvas) = (node.Get<UIFlowLight>()!, Canvas.Main);
		flow.Disable();
		// The number of quads without the effect is the baseline that shows later whether the
		// light was drawn at all.
		var quadsWithoutEffect = canvas.Paint().Count;
		flow.Enable();
		// The limits are one pixel wider on each side, to tolerate rounding.
		var minCorner = canvas.WorldToScreen(node.ToWorld(new(node.Rect!.Min, 0))) - Vector2.One;
		var maxCorner = canvas.WorldToScreen(node.ToWorld(new(node.Rect.Max, 0))) + Vector2.One;
		var maxQuads = 0;
		for (var i = 0; i < 130; i++)
		{
			screens.RunFrames();
			var quads = canvas.Paint();
			maxQuads = Math.Max(maxQuads, quads.Count);
			Assert.All(quads,
				q => Assert.True(q.LowerLeft.X >= minCorner.X && q.LowerLeft.Y >= minCorner.Y
					&& q.UpperRight.X <= maxCorner.X && q.UpperRight.Y <= maxCorner.Y));
		}
		// Without this check, the test would also pass if the light never appeared.
		Assert.True(maxQuads > quadsWithoutEffect);
	}
}
