namespace Server;

/// <summary>
/// The time limit for one action in a match, such as the shot, in seconds. Players can exceed the base time, up to the maximum, until they
/// have used up their extra time for the match.
/// </summary>
readonly record struct Allowance(double Base, double Max)
{
	public Allowance(double[] setting) : this(setting[0], setting[1])
	{
	}

	public double For(Side side) => Math.Min(Max, Base + side.Reserve);

	public void Charge(Side side, double seconds) => side.Reserve -= Math.Clamp(seconds - Base, 0, side.Reserve);
}
