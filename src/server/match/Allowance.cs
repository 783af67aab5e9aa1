namespace Server;

/// <summary>Seconds that a player has for one thing: always some, and up to the most as long as he has not used up the match's reserve.</summary>
readonly record struct Allowance(double Base, double Max)
{
	public Allowance(double[] setting) : this(setting[0], setting[1])
	{
	}

	public double For(Side side) => Math.Min(Max, Base + side.Reserve);

	public void Charge(Side side, double seconds) => side.Reserve -= Math.Clamp(seconds - Base, 0, side.Reserve);
}
