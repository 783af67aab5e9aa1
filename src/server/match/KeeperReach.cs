namespace Server;

/// <summary>
/// Estimates which part of the goal the keeper was able to reach in a round. The keeper can't save a ball outside this area.
/// </summary>
sealed class KeeperReach
{
	/// <summary>The length of the longest sidestep.</summary>
	const double Step = 60;

	/// <summary>How far a standing keeper can reach to each side and above the ground, in pitch units.</summary>
	const double Arms = 110, Standing = 210;

	const double Stretch = 240;

	const uint Dive = Match.FrameRate;

	/// <summary>The first frame in which the keeper can dive again after a dive.</summary>
	public uint NextDiveFrame { get; private set; }

	double from, to, left = Arms, right = Arms;
	bool hasDived;

	public void AddStep(bool isRight) => (from, to) = isRight ? (from, to + Step) : (from - Step, to);

	public void AddDive(double side, uint frame, bool isShort)
	{
		NextDiveFrame = isShort ? NextDiveFrame : frame + Dive;
		if (hasDived)
			(from, to) = (from - left, to + right);
		hasDived = true;
		left = Math.Max(left, side < 0 ? Stretch - side : 0);
		right = Math.Max(right, side > 0 ? Stretch + side : 0);
	}

	public bool Includes(ShotPath ball) => ball.Side >= from - left && ball.Side <= to + right && (hasDived || ball.Height <= Standing);
}
