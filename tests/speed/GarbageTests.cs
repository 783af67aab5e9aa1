using Engine;

namespace Tests;

public class GarbageTests
{
	// Frames with special events may allocate memory, for example for a message or a new text. About one in eight does. If the game logic
	// always allocated memory, it would be every second frame.
	[Fact]
	public void Most_frames_in_the_hub_and_in_a_match_allocate_no_memory()
	{
		using var game = new GameUnderTest("garbage");
		game.Register("Ana");
		// Play one match first, because it loads animations and sounds.
		game.PlayWholeMatch();
		game.ToHub();
		game.FrameTime = 1 / 60f;

		var hubFrames = game.MeasureFrames(() => game.Wait(5), Paint);
		var matchFrames = game.MeasureFrames(game.PlayWholeMatch, Paint).FindAll(f => f.Phase != RoundPhase.None);

		var framesByPhase = matchFrames.GroupBy(f => $"{(f.IsShooting ? "shooting" : "keeping")}, {f.Phase}")
			.ToDictionary(p => p.Key, p => p.ToList());
		Assert.Equal(6, framesByPhase.Count);
		framesByPhase["hub"] = hubFrames;
		foreach (var (name, frames) in framesByPhase)
			Assert.True(frames.Count(f => f.Bytes > 0) < frames.Count * 0.4, $"{name}: {string.Join(' ', frames.Take(200).Select(f => f.Bytes))}");
		Assert.InRange(matchFrames.Average(f => f.Bytes), 0, 1500);

		static void Paint() => Canvas.Main!.Paint();
	}

	[Fact]
	public void Finished_matches_do_not_leave_nodes_in_the_scene()
	{
		using var game = new GameUnderTest("left-behind");
		game.Register("Ana");

		var (first, second, third) = (PlayMatchAndCountNodes(), PlayMatchAndCountNodes(), PlayMatchAndCountNodes());

		Nothing.In(first.Keys.Where(path => second.GetValueOrDefault(path) > first[path] && third.GetValueOrDefault(path) > second[path]).ToList());

		Dictionary<string, int> PlayMatchAndCountNodes()
		{
			game.PlayWholeMatch();
			game.ToHub();
			return World.AllRoots.SelectMany(r => r.Tree()).CountBy(n => n.Path).ToDictionary();
		}
	}
}
