namespace ZT4.Client;

/// <summary>
/// Lets a robot keeper learn on which side the player shoots. It records whether the player repeats a side or changes it, separately after
/// goals and misses, because people tend to repeat what worked.
/// </summary>
public sealed class ShooterHabit
{
	/// <summary>
	/// How many shots the robot keeper remembers in each of two lists. One list is for the player's shots after a goal, the other for shots
	/// after a miss.
	/// </summary>
	const int RememberedShots = 3;

	/// <summary>How confident the robot keeper's prediction is if it remembers only one shot, from 0 to 1.</summary>
	const float FirstShotConfidence = 0.17f;

	/// <summary>Shots closer than this to the centre of the goal count as neither left nor right, in centimetres.</summary>
	const float CentreWidth = 50;

	readonly Queue<bool> afterGoal = new(RememberedShots), afterMiss = new(RememberedShots);
	int lastSide;
	bool lastShotScored;

	Queue<bool> Repetitions => lastShotScored ? afterGoal : afterMiss;

	/// <summary>
	/// The side on which the robot keeper expects the next shot, as seen by the shooter: positive for left, negative for right. The absolute
	/// value is the confidence of this prediction, from 0 to 1.
	/// </summary>
	public float ExpectedSide
	{
		get
		{
			var repeated = Repetitions.Count(static same => same);
			var confidence = Repetitions.Count switch { 0 => 0, 1 => FirstShotConfidence, _ => 1 };
			return repeated > 0 && repeated < Repetitions.Count ? 0 : lastSide * (repeated > 0 ? 1 : -1) * confidence;
		}
	}

	public static int SideOf(float lateralOffset) => MathF.Abs(lateralOffset) < CentreWidth ? 0 : MathF.Sign(lateralOffset);

	/// <param name="lateralOffset">
	/// The distance of the shot from the centre of the goal, in centimetres. Positive to the left, as seen by the shooter
	/// </param>
	public void RecordShot(float lateralOffset)
	{
		var side = SideOf(lateralOffset);
		if (side != 0 && lastSide != 0)
		{
			if (Repetitions.Count == RememberedShots)
				Repetitions.Dequeue();
			Repetitions.Enqueue(side == lastSide);
		}
		(lastSide, lastShotScored) = (side, false);
	}

	public void RecordGoal() => lastShotScored = true;
}
