namespace Engine;

/// <summary>A stretch of the spectators' frames, repeated from its start on.</summary>
/// <param name="Pace">seconds a frame; below 0 it runs backwards</param>
/// <param name="Start">seconds of the game's clock</param>
public readonly record struct CrowdMove(int First, int Count, float Pace, float Start)
{
	public static readonly CrowdMove Sit = new(0, 21, 0.033f, 0), Stand = new(21, 20, 0.033f, 0), SitDown = new(41, 7, 0.033f, 0);

	/// <summary>Frames gone by, counted within the stretch.</summary>
	public int Frame
	{
		get
		{
			var gone = (int)((Clock.Now - Start) / MathF.Abs(Pace)) % Count;
			return Pace < 0 ? Count - 1 - gone : gone;
		}
	}
}
