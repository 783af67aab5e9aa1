namespace Server;

/// <summary>
/// Estimates which part of the goal the keeper was able to reach in a round. The estimate is generous, so the keeper can't have saved a
/// ball outside this area.
/// </summary>
sealed class KeeperReach
{
	/// <summary>The length of the longest sidestep, in centimetres.</summary>
	const double StepLength = 60;

	/// <summary>How far a standing keeper can reach to each side, in centimetres.</summary>
	const double SideReach = 110;

	/// <summary>How high a standing keeper can reach, in centimetres.</summary>
	const double ReachHeight = 210;

	const double DiveReach = 240;

	/// <summary>The shortest time from the start of a dive until the keeper is standing again, in logic frames.</summary>
	const uint DiveFrames = FrameSync.FrameRate;

	/// <summary>The first frame in which the keeper can dive again after a dive.</summary>
	public uint NextDiveFrame { get; private set; }

	public bool HasDived { get; private set; }

	double minPosition, maxPosition, leftReach = SideReach, rightReach = SideReach;

	public void AddStep(bool isRight) =>
		(minPosition, maxPosition) = isRight ? (minPosition, maxPosition + StepLength) : (minPosition - StepLength, maxPosition);

	/// <param name="offset">
	/// Sideways distance from the keeper to the target of the dive, in centimetres; negative to the keeper's left
	/// </param>
	/// <param name="isShort">Whether the keeper only jumps up, and can dive again immediately</param>
	public void AddDive(double offset, uint frame, bool isShort)
	{
		NextDiveFrame = isShort ? NextDiveFrame : frame + DiveFrames;
		// The keeper may start this dive wherever the previous one ended, so add all points that the previous dive could reach to the
		// keeper's possible positions.
		if (HasDived)
			(minPosition, maxPosition) = (minPosition - leftReach, maxPosition + rightReach);
		HasDived = true;
		leftReach = Math.Max(leftReach, offset < 0 ? DiveReach - offset : 0);
		rightReach = Math.Max(rightReach, offset > 0 ? DiveReach + offset : 0);
	}

	public bool Includes(ShotPath ball) =>
		ball.LateralPosition >= minPosition - leftReach && ball.LateralPosition <= maxPosition + rightReach
		&& (HasDived || ball.Height <= ReachHeight);
}
