using System.Globalization;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>Somebody who taps, types and swipes without any plan: nothing may break, and from everywhere a way must lead home.</summary>
public class ChildTests
{
	/// <summary>For longer and other walks: CHILD_STEPS=20000 CHILD_SEED=100 ./test --filter ChildTests</summary>
	static readonly int steps = Given("CHILD_STEPS", 600), firstSeed = Given("CHILD_SEED", 0);

	static int Given(string name, int or) => int.TryParse(Environment.GetEnvironmentVariable(name), CultureInfo.InvariantCulture, out var given) ? given : or;

	/// <summary>Steps in which chance alone finds the hub from anywhere.</summary>
	const int WayHome = 1500;

	readonly List<string> done = [];

	[Theory]
	[InlineData(1)]
	[InlineData(2)]
	public void A_child_at_the_mouse_breaks_nothing(int seed)
	{
		var random = new Random(firstSeed + seed);
		using var game = new GameUnderTest($"child-{seed}", lesson: true);
		var lastHome = 0;
		for (var step = 0; step < steps || lastHome < step - 1; step++)
		{
			if (game.CanTap("MatchButton"))
				lastHome = step;
			if (random.Next(50) == 0)
				game.FrameTime = 1 / (3f + random.Next(60));
			Act(game, random);
			if (GameProgram.WantsQuit)
			{
				done.Add("start again");
				game.Restart();
			}
			if (game.Faults.Any() || step - lastHome > WayHome)
			{
				game.Picture("failed", 0);
				Assert.Fail($"Step {step}, {(game.Faults.Any() ? "an error" : "no way home")}, after:\n{string.Join('\n', done.TakeLast(25))}\n{game.Describe()}");
			}
		}
	}

	void Act(GameUnderTest game, Random random)
	{
		switch (random.Next(20))
		{
			case 0:
				Note("swipe");
				game.Swipe(0.2, new(random.Next(1280), random.Next(360)), new(random.Next(1280), random.Next(720)));
				break;
			case 1:
				Note("escape");
				Keys.Push("Escape");
				game.Frame();
				break;
			case 2:
				Note("type");
				game.Type(random.Next(2) == 0 ? "Ana" : "<b>{0} \uD83D\uDE00");
				break;
			case 3:
				Note("wait");
				game.Wait(random.Next(8));
				break;
			default:
				// Where a hand shows a swipe, the match waits for it.
				if (random.Next(10) == 0 && game.DoAsShown())
				{
					Note("imitate");
					break;
				}
				var widgets = game.Touchables();
				if (widgets.Count == 0)
				{
					Note(game.FollowFinger() ? "follow the finger" : game.DoAsShown() ? "imitate" : "nothing to tap");
					game.Wait(0.5);
					break;
				}
				var widget = widgets[random.Next(widgets.Count)];
				Note($"tap {widget.Path}");
				for (var taps = random.Next(8) == 0 ? 2 : 1; taps > 0 && widget.Live() != null; taps--)
					game.Touch(GameUnderTest.Middle(widget));
				game.Wait(random.NextDouble());
				break;
		}
	}

	void Note(string what) => done.Add($"{ViewManager.Instance.CurrentViewID}: {what}");
}
