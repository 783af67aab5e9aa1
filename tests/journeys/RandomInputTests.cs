/*
 * Plays with seeded random input, with or without connection failures, and fails on an unexpected
 * error or when the hub stays out of reach for too long. Both tests hand their game to
 * ActRandomly, which in each step may cause a failure, notes whether the hub can be used, and lets
 * Act choose one input. Actions are logged in steps, which starts empty for each test case because
 * xUnit creates a new instance, and the end of that log is part of the failure message.
 */
using System.Globalization;
using Engine;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Plays with random clicks, texts and swipes. This must not cause any errors, and the player must always find the way back to the hub.
/// </summary>
public class RandomInputTests
{
	/// <summary>To run longer and different tests: RANDOM_STEPS=20000 FIRST_SEED=100 ./test --filter RandomInputTests</summary>
	static readonly int stepCount = ReadSetting("RANDOM_STEPS", 600), firstSeed = ReadSetting("FIRST_SEED", 0);

	static int ReadSetting(string name, int fallback) =>
		int.TryParse(Environment.GetEnvironmentVariable(name), CultureInfo.InvariantCulture, out var value) ? value : fallback;

	/// <summary>The maximum number of random steps until the player must have returned to the hub.</summary>
	const int MaxStepsToHub = 1500;

	readonly List<string> steps = [];

	[Theory]
	[InlineData(1)]
	[InlineData(2)]
	public void The_player_can_always_return_to_the_hub_after_random_input(int seed)
	{
		using var game = new GameUnderTest($"random-input-{seed}", hasTutorial: true);
		ActRandomly(game, new(firstSeed + seed), causesFailures: false);
	}

	[Fact]
	public void The_hub_shows_the_same_values_as_the_server_after_random_connection_losses()
	{
		using var game = new GameUnderTest("random-input-connection-losses");
		game.Register("Ana");
		ActRandomly(game, new(firstSeed), causesFailures: true);
	}

	static void CheckBalances(GameUnderTest game)
	{
		// Values may still be on their way, so they get a second to arrive. If a window covers the
		// hub by then, the comparison is skipped.
		game.Wait(1);
		if (!game.CanTap("MatchButton"))
			return;
		var clientData = DataCenter.Instance.MyPlayerMsg!.BasicData;
		var serverPlayer = game.Server.World.Players[clientData.Id];
		Assert.Equal((serverPlayer.Coins, serverPlayer.Diamonds, serverPlayer.Energy, serverPlayer.Fans),
			(clientData.CoinCount, clientData.Diamond, (int)clientData.Energy, clientData.Fans));
	}

	void ActRandomly(GameUnderTest game, Random random, bool causesFailures)
	{
		var lastHubStep = 0;
		// After the minimum number of steps, the loop goes on until a step begins in the hub. With
		// a stepCount of 600, a hub seen in step 599 ends it at 600, but one last seen in step 598
		// doesn't.
		for (var step = 0; step < stepCount || lastHubStep < step - 1; step++)
		{
			// IsConnected keeps another failure from striking before the game has connected again.
			if (causesFailures && random.Next(60) == 0 && Connection.Instance.IsConnected)
				CauseFailure(game, random);
			if (game.CanTap("MatchButton"))
			{
				lastHubStep = step;
				if (causesFailures && random.Next(10) == 0)
					CheckBalances(game);
			}
			// The divisor lies between 3 and 62, so a frame lasts from a third to a sixty-second
			// of a second.
			if (random.Next(50) == 0)
				game.FrameTime = 1 / (3f + random.Next(60));
			Act(game, random);
			if (GameProgram.WantsQuit)
			{
				steps.Add("start again");
				game.Restart();
			}
			if (game.UnexpectedErrors.Any() || step - lastHubStep > MaxStepsToHub)
			{
				game.SaveScreenshot("failed", 0);
				Assert.Fail($"Step {step}, {(game.UnexpectedErrors.Any() ? "an error" : "no way home")}, after:\n"
					+ $"{string.Join('\n', steps.TakeLast(25))}\n{game.Describe()}");
			}
		}
	}

	void CauseFailure(GameUnderTest game, Random random)
	{
		var action = random.Next(3);
		RecordStep(action switch { 0 => "the connection is lost", 1 => "the server restarts", _ => "the game restarts" });
		if (action == 0)
			game.Network.Disconnect();
		else if (action == 1)
			game.RestartServer(pause: random.Next(2) * 25);
		else
			game.Restart();
	}

	void Act(GameUnderTest game, Random random)
	{
		switch (random.Next(20))
		{
			case 0:
				RecordStep("swipe");
				game.Swipe(0.2, new(random.Next(1280), random.Next(360)), new(random.Next(1280), random.Next(720)));
				break;
			case 1:
				RecordStep("escape");
				Keys.Push("Escape");
				game.Frame();
				break;
			case 2:
				RecordStep("type");
				game.Type(random.Next(2) == 0 ? "Ana" : "<b>{0} \uD83D\uDE00");
				break;
			case 3:
				RecordStep("wait");
				game.Wait(random.Next(8));
				break;
			default:
				// While the tutorial demonstrates a swipe, the match waits for the player.
				if (random.Next(10) == 0 && game.FollowDemonstration())
				{
					RecordStep("imitate");
					break;
				}
				var widgets = game.FindClickables();
				if (widgets.Count == 0)
				{
					// The conditions perform the actions that they name, so this step is logged
					// after the action and not before it.
					RecordStep(game.FollowFinger() ? "follow the finger" : game.FollowDemonstration() ? "imitate" : "nothing to tap");
					game.Wait(0.5);
					break;
				}
				var widget = widgets[random.Next(widgets.Count)];
				RecordStep($"tap {widget.Path}");
				// One tap in eight is doubled. The first may remove the widget, so Live is asked
				// again before the second.
				for (var taps = random.Next(8) == 0 ? 2 : 1; taps > 0 && widget.Live() != null; taps--)
					game.Touch(GameUnderTest.CenterOf(widget));
				game.Wait(random.NextDouble());
				break;
		}
	}

	void RecordStep(string action) => steps.Add($"{ViewManager.Instance.CurrentViewID}: {action}");
}
