namespace Server;

/// <summary>
/// A time limit for one action in a match, in seconds. Time beyond the base is taken from the player's reserve for the match.
/// </summary>
readonly record struct Allowance(double Base, double Max)
{
	public Allowance(double[] setting) : this(setting[0], setting[1])
	{
	}

	public double For(Side side) => Math.Min(Max, Base + side.Reserve);

	public void Charge(Side side, double seconds) => side.Reserve -= Math.Clamp(seconds - Base, 0, side.Reserve);
}
