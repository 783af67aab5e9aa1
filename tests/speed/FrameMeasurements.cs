using ZT4.Client;

namespace Tests;

static class FrameMeasurements
{
	/// <summary>Measures all frames while an action plays the game. The costs of the server and the simulated input aren't included.</summary>
	/// <param name="draw">An action that is measured as part of each frame</param>
	public static List<FrameCost> MeasureFrames(this GameUnderTest game, Action play, Action? draw = null)
	{
		List<FrameCost> frames = [];
		game.RunFrame = seconds =>
		{
			var start = FrameCost.Total;
			GameProgram.Frame(seconds);
			draw?.Invoke();
			frames.Add(FrameCost.Since(start));
		};
		play();
		game.RunFrame = GameProgram.Frame;
		return frames;
	}

	/// <summary>Plays a complete match, from the hub to the result window.</summary>
	public static void PlayWholeMatch(this GameUnderTest game)
	{
		game.ContinueUntil(() => game.CanTap("MatchButton"), "the hub");
		game.PlayUntil(game.MatchIsOver, "the end of the match");
	}
}
