namespace ZT4.Client;

/// <summary>
/// What a keeper notes of a shooter: whether he shoots at the same side again or at the other. What he does after a goal counts apart
/// from what he does after a miss, since people repeat what has scored.
/// </summary>
public sealed class ShooterHabit
{
	/// <summary>Answers that count, and how sure the first one alone makes him.</summary>
	const int RememberedShots = 3;
	const float FirstShotConfidence = 0.17f;

	/// <summary>Game units from the middle within which a ball has no side.</summary>
	const float CentreWidth = 50;

	readonly Queue<bool> afterGoal = new(RememberedShots), afterMiss = new(RememberedShots);
	int last;
	bool scored;

	Queue<bool> Repetitions => scored ? afterGoal : afterMiss;

	/// <summary>Where the next ball should go: below 0 the one side, above it the other, and up to 1 how sure that is.</summary>
	public float ExpectedSide
	{
		get
		{
			var repeated = Repetitions.Count(static same => same);
			return repeated > 0 && repeated < Repetitions.Count ? 0 : last * (repeated > 0 ? 1 : -1) * (Repetitions.Count switch { 0 => 0, 1 => FirstShotConfidence, _ => 1 });
		}
	}

	public static int SideOf(float aside) => MathF.Abs(aside) < CentreWidth ? 0 : MathF.Sign(aside);

	/// <param name="aside">game units from the middle</param>
	public void NoteShot(float aside)
	{
		var side = SideOf(aside);
		if (side != 0 && last != 0)
		{
			if (Repetitions.Count == RememberedShots)
				Repetitions.Dequeue();
			Repetitions.Enqueue(side == last);
		}
		(last, scored) = (side, false);
	}

	public void NoteGoal() => scored = true;
}
