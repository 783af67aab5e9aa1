namespace ZT4.Client;

/// <summary>
/// What a keeper notes of a shooter: whether he shoots at the same side again or at the other. What he does after a goal counts apart
/// from what he does after a miss, since people repeat what has scored.
/// </summary>
public sealed class ShooterHabit
{
	/// <summary>Answers that count, and how sure the first one alone makes him.</summary>
	const int Kept = 3;
	const float FirstGuess = 0.17f;

	/// <summary>Game units from the middle within which a ball has no side.</summary>
	const float Middle = 50;

	readonly Queue<bool> afterGoal = new(Kept), afterMiss = new(Kept);
	int last;
	bool scored;

	Queue<bool> Answers => scored ? afterGoal : afterMiss;

	/// <summary>Where the next ball should go: below 0 the one side, above it the other, and up to 1 how sure that is.</summary>
	public float Expected
	{
		get
		{
			var repeated = Answers.Count(static same => same);
			return repeated > 0 && repeated < Answers.Count ? 0 : last * (repeated > 0 ? 1 : -1) * (Answers.Count switch { 0 => 0, 1 => FirstGuess, _ => 1 });
		}
	}

	public static int SideOf(float aside) => MathF.Abs(aside) < Middle ? 0 : MathF.Sign(aside);

	/// <param name="aside">game units from the middle</param>
	public void NoteShot(float aside)
	{
		var side = SideOf(aside);
		if (side != 0 && last != 0)
		{
			if (Answers.Count == Kept)
				Answers.Dequeue();
			Answers.Enqueue(side == last);
		}
		(last, scored) = (side, false);
	}

	public void NoteGoal() => scored = true;
}
