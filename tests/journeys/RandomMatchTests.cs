/*
 * Keeps one player in random matches for a span of game time, and fails on unexpected errors or if
 * too few matches come about. The skills are set directly in the server's world, and the game
 * restarts afterwards to begin with them. From then on, the loop starts a match whenever the hub
 * allows it and lets Act choose the next input. One seeded Random decides on skills and inputs
 * alike.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>
/// Plays matches with random skills, clicks and swipes over an unreliable connection. The player must always be able to start another
/// match.
/// </summary>
public class RandomMatchTests
{
	/// <summary>To run longer and different tests: RANDOM_SECONDS=9000 FIRST_SEED=100 ./test --filter RandomMatchTests</summary>
	static readonly int seconds = ReadSetting("RANDOM_SECONDS", 600), firstSeed = ReadSetting("FIRST_SEED", 0);

	static int ReadSetting(string name, int fallback) =>
		int.TryParse(Environment.GetEnvironmentVariable(name), out var value) ? value : fallback;

	readonly List<string> steps = [];

	[Theory]
	[InlineData(1)]
	[InlineData(2)]
	public void Random_input_in_matches_causes_no_errors(int seed)
	{
		var random = new Random(firstSeed + seed);
		using GameUnderTest game = new($"random-match-{seed}");
		game.Register("Ana");
		game.Server.World.RunRequest("test", () => UnlockSkills(game.Server.World, random));
		game.Restart();
		game.ToHub();

		var matches = 0;
		for (var end = game.Now + seconds; game.Now < end;)
		{
			if (game.CanTap("MatchButton"))
			{
				matches++;
				// Matches can cost energy, so it's refilled on the server before the next one
				// starts.
				game.Server.World.RunRequest("test", () => game.Server.World.Online.Values.Single().Player.Energy = 100);
				game.Tap("MatchButton");
			}
			Act(game, random);
			// Interrupted videos are also logged as errors.
			if (game.UnexpectedErrors.Any(static fault => !fault.Contains("watch video fail")))
				Assert.Fail($"In match {matches}, after:\n{string.Join('\n', steps.TakeLast(30))}\n{game.Describe()}");
		}
		// With the default of 600 seconds, the limit is 600 / 200 = 3, so at least four matches
		// must have been started.
		Assert.True(matches > seconds / 200, $"only {matches} matches");
	}

	/// <summary>Unlocks all stadiums and gives the player three skills for each role.</summary>
	static void UnlockSkills(Server.World world, Random random)
	{
		var player = world.Online.Values.Single().Player;
		(player.Stadium, player.Fans, player.Coins) = (8, 30000, 50_000_000);
		var skills = world.Catalogues.Skills.Skills;
		// A common skill fits both roles and can be chosen twice. The second choice then replaces
		// its level.
		var (shooting, keeping) = (ChooseSkills(SkillType.ShootSkill), ChooseSkills(SkillType.KeepSkill));
		player.Slots.Clear();
		for (var i = 0; i < 3; i++)
			player.Slots.Add(new SkillGroove
			{
				GroovePos = (uint)i,
				GrooveState = GrooveState.Opened,
				ShootSkillId = shooting[i],
				KeepSkillId = keeping[i]
			});

		uint[] ChooseSkills(SkillType type)
		{
			// Sorting before the shuffle makes the choice depend on the seed and not on the order
			// in which the catalogue lists its skills.
			var chosen = skills.Where(s => s.Value.SkillData.TurnType is var t && (t == type || t == SkillType.CommonSkill))
				.Select(static s => s.Key).Order().ToArray();
			random.Shuffle(chosen);
			// GetOrAdd must stay first in the tuple: it's evaluated before player.Skills[skill],
			// which needs the entry to exist. Levels range from 1 to 5.
			foreach (var skill in chosen[..3])
				(Server.Skills.GetOrAdd(player, skill).OwnedCount, player.Skills[skill].SkillLevel) = (1, random.Next(1, 6));
			return chosen[..3];
		}
	}

	void Act(GameUnderTest game, Random random)
	{
		var isInRound = FrameManager.Instance.InBattle;
		// When a guard fails, the draw ends up in the default wait, for example a 3 outside a
		// round.
		switch (random.Next(12))
		{
			case 0 or 1 or 2 when game.FindClickables().FirstOrDefault(static w => w.Name == "SkillButton") is { } skill:
				Tap(game, skill);
				break;
			case 3 or 4 when isInRound:
				RecordStep("swipe");
				game.Swipe(0.1 + random.NextDouble() * 0.3, MatchUnderTest.OnScreen(Ball.GetBall()!.GetPosition()),
					new(random.Next(200, 1080), random.Next(300, 700)));
				break;
			case 5:
				Press(game, random.Next(3) switch { 0 => "A", 1 => "D", _ => "Escape" });
				break;
			// During a round, this only happens in one of 12 * 5 = 60 actions on average.
			case 6 when !isInRound || random.Next(5) == 0:
				var widgets = game.FindClickables();
				if (widgets.Count > 0)
					Tap(game, widgets[random.Next(widgets.Count)]);
				break;
			case 7 when !isInRound:
				game.TapContinueButton();
				break;
			case 8 when random.Next(30) == 0:
				RecordStep("the connection is lost");
				game.Network.Disconnect();
				break;
			default:
				game.Wait(random.NextDouble() * 0.6);
				break;
		}
	}

	void Tap(GameUnderTest game, Node widget)
	{
		RecordStep($"tap {widget.Path}");
		game.Touch(GameUnderTest.CenterOf(widget));
	}

	void Press(GameUnderTest game, string key)
	{
		RecordStep(key);
		Keys.Push(key);
		game.Frame();
	}

	void RecordStep(string action) => steps.Add($"{ViewManager.Instance.CurrentViewID}: {action}");
}
