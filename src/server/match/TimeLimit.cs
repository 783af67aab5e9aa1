namespace Server;

/// <summary>
/// The time limit for one action in a match, such as the shot. If a player needs longer than usual, the server deducts the difference from
/// their extra time for the match.
/// </summary>
/// <param name="Base">The usual time limit, in seconds</param>
/// <param name="Max">The highest time limit for players who have extra time left, in seconds</param>
readonly record struct TimeLimit(double Base, double Max)
{
	public TimeLimit(double[] setting) : this(setting[0], setting[1])
	{
	}

	public double For(Side side) => Math.Min(Max, Base + side.Reserve);

	public void Charge(Side side, double seconds) => side.Reserve -= Math.Clamp(seconds - Base, 0, side.Reserve);
}
