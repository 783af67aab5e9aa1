/*
 * Tests animation curves, the content of a real scene, and pointer input on a canvas. The world is
 * global, so the tests that create nodes end with World.Clear.
 */
using System.Numerics;
using Engine;

namespace Tests;

public class EngineTests
{
	[Fact]
	public void An_animation_curve_never_overshoots_its_keyframes()
	{
		Curve curve = new(new(0, 0), new(0.25f, 1));
		var values = Enumerable.Range(0, 30).Select(i => curve.At(i / 100f)).ToList();
		// The samples run to 0.29, past the last keyframe at 0.25. Values that never fall and that
		// start at 0 and end at 1 cannot overshoot.
		Assert.Equal(values.Order(), values);
		Assert.Equal((0, 1), (values[0], values[^1]));
	}

	static string ContentFolder => Path.Combine(Directory.GetParent(AppContext.BaseDirectory)!.FullName.Split("/out/")[0], "content");

	[Fact]
	public void The_penalty_spot_is_11_metres_in_front_of_the_goal()
	{
		Assets.Open(ContentFolder);
		var scene = Assets.Spawn("Scenes/GameDesign")!;
		Assert.Equal(19, scene.FindChildRecursive("DummyBall3")!.Position.Z, 2);
		var hit = RayCast.First(new(new(0, 1, 10), Vector3.UnitZ))!.Value;
		// The ball lies at 19 and the ray hits at 30, which leaves the 11 metres.
		Assert.Equal(30, hit.Point.Z, 1);

		var player = Assets.Spawn("CharacterCustomization/Player/Prefab/player")!;
		var animator = player.Add<Animator>();
		animator.Folder = "CharacterCustomization/Player/Anims";
		animator.Play("gk_ready");
		animator.Update(0);
		Assert.InRange(player.FindChildRecursive("Bip01 Head")!.Position.Y, 0.8f, 2);
		World.Clear();
	}

	[Fact]
	public void A_button_anchored_to_a_corner_of_the_screen_can_be_clicked_there()
	{
		Assets.Open(ContentFolder);
		Screen.SetSize(1280, 720);
		Canvas.Create();
		var view = Template.Parse("""
			<Node name="View" anchor="stretch">
				<Button name="Go" anchor="right bottom" pivot="1 0" at="-20 10" size="300 100" label="Play"/>
			</Node>
			""").Copy(Canvas.Main!.Node);
		var clicks = 0;
		view.Get<Button>("Go")!.Clicked += () => clicks++;
		Assert.Equal(new(1920, 1080), view.Rect!.Size);
		foreach (var isPressed in new[] { true, false })
		{
			// The canvas is 1.5 times the screen size, so this point is (1800, 60) there. The
			// button covers 1600 to 1900 across and 10 to 110 up from the bottom.
			Pointer.Push(new(new(1200, 40), isPressed, 0));
			Pointer.BeginFrame();
			UIPointer.Frame();
			World.Frame(0.02f);
		}
		Assert.Equal(1, clicks);
		Assert.NotEmpty(Canvas.Main.Paint());
		World.Clear();
	}
}
