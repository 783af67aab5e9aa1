using ZT4.Client;

namespace Tests;

static class FrameMeasurements
{
	/// <summary>The costs of all frames that a piece of a journey takes, without what the journey's own hand and the server do.</summary>
	/// <param name="draw">follows each frame and counts with it</param>
	public static List<FrameCost> Measure(this GameUnderTest game, Action journey, Action? draw = null)
	{
		List<FrameCost> frames = [];
		game.Step = seconds =>
		{
			var start = FrameCost.Total;
			GameProgram.Frame(seconds);
			draw?.Invoke();
			frames.Add(FrameCost.Since(start));
		};
		journey();
		game.Step = GameProgram.Frame;
		return frames;
	}

	/// <summary>From the hub's button to the match's last window.</summary>
	public static void PlayWholeMatch(this GameUnderTest game)
	{
		game.GoOn(() => game.CanTap("MatchButton"), "the hub");
		game.Play(game.MatchIsOver, "the end of the match");
	}
}
