namespace Zt4Proto;

/// <summary>How many fans a match moves. Game and server reckon alike, or a robot's fans would jump.</summary>
public static class FansRule
{
	/// <param name="own">Fans before the match, as for the other.</param>
	/// <returns>The change, negative after a defeat.</returns>
	/// <param name="stadium">null while none is known</param>
	public static int Change(bool won, long own, long other, StadiumItem? stadium)
	{
		var atStake = (int)(stadium?.FansWinNum ?? 1);
		var ratio = stadium is { WinLossRatio: > 0 and var known } ? known : 1;
		var difference = (own < other ? 1.5f : -1.5f) * MathF.Sqrt(Math.Abs(own - other));
		return won
			? Math.Clamp((int)(difference + atStake), 1, Math.Max(1, 2 * atStake))
			: Math.Min(Math.Max((int)((difference - atStake) / ratio), -2 * atStake), -1);
	}
}
