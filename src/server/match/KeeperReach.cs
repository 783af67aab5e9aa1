namespace Server;

/// <summary>
/// Where a keeper can have been in a round, by his steps and dives. It is drawn generously, in centimetres as in <see cref="ShotPath"/>:
/// what lies outside he cannot have touched.
/// </summary>
sealed class KeeperReach
{
	/// <summary>Longest step to the side.</summary>
	const double Step = 60;

	/// <summary>What he reaches on his feet, to each side and upwards.</summary>
	const double Arms = 110, Standing = 210;

	/// <summary>What a dive covers beyond the point that it was meant for.</summary>
	const double Stretch = 240;

	/// <summary>Frames for which he flies, lies and gets up at least.</summary>
	const uint Dive = Match.FrameRate;

	/// <summary>The first frame in which he can dive again.</summary>
	public uint NextDiveFrame { get; private set; }

	double from, to, left = Arms, right = Arms;
	bool hasDived;

	public void AddStep(bool isRight) => (from, to) = isRight ? (from, to + Step) : (from - Step, to);

	/// <param name="side">how far from where he stands, below 0 on his other side</param>
	/// <param name="isShort">he only jumps where he stands</param>
	public void AddDive(double side, uint frame, bool isShort)
	{
		NextDiveFrame = isShort ? NextDiveFrame : frame + Dive;
		// He may have got up where the last one has brought him.
		if (hasDived)
			(from, to) = (from - left, to + right);
		hasDived = true;
		left = Math.Max(left, side < 0 ? Stretch - side : 0);
		right = Math.Max(right, side > 0 ? Stretch + side : 0);
	}

	public bool Includes(ShotPath ball) => ball.Side >= from - left && ball.Side <= to + right && (hasDived || ball.Height <= Standing);
}
