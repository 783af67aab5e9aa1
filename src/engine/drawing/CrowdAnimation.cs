namespace Engine;

/// <summary>A looped animation of the spectators: a range of images in their sprite sheet.</summary>
/// <param name="SecondsPerImage">The duration of each image in seconds, or a negative value to play the animation backwards</param>
/// <param name="Start">The game time at which the animation starts, in seconds</param>
public readonly record struct CrowdAnimation(int First, int Count, float SecondsPerImage, float Start)
{
	public static readonly CrowdAnimation Sit = new(0, 21, 0.033f, 0), Stand = new(21, 20, 0.033f, 0), SitDown = new(41, 7, 0.033f, 0);

	/// <summary>The index of the current image, relative to the first image of the animation.</summary>
	public int Frame
	{
		get
		{
			var elapsed = (int)((Clock.Now - Start) / MathF.Abs(SecondsPerImage)) % Count;
			return SecondsPerImage < 0 ? Count - 1 - elapsed : elapsed;
		}
	}
}
