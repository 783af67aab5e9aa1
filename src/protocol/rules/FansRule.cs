namespace Zt4Proto;

/// <summary>
/// Calculates how many fans a player gains or loses in a match. The client also uses this formula for a robot opponent, because the server
/// doesn't send the robot's new number of fans.
/// </summary>
public static class FansRule
{
	/// <param name="ownFans">The player's fans before the match</param>
	/// <param name="opponentFans">The opponent's fans before the match</param>
	/// <param name="stadium">The stadium where the match took place, or null if it's unknown</param>
	/// <returns>The number of fans gained, which is negative after a defeat</returns>
	public static int GetFansChange(bool won, long ownFans, long opponentFans, StadiumItem? stadium)
	{
		var fansAtStake = (int)(stadium?.FansWinNum ?? 1);
		var ratio = stadium is { WinLossRatio: > 0 and var known } ? known : 1;
		var difference = (ownFans < opponentFans ? 1.5f : -1.5f) * MathF.Sqrt(Math.Abs(ownFans - opponentFans));
		return won
			? Math.Clamp((int)(difference + fansAtStake), 1, Math.Max(1, 2 * fansAtStake))
			: Math.Min(Math.Max((int)((difference - fansAtStake) / ratio), -2 * fansAtStake), -1);
	}
}
