namespace Server;

/// <summary>
/// Who belongs together. Company begins with a yes: a call or a challenge was answered, or both want to play again. Where few are online
/// two who have finished two matches within a day have said it too. It lasts until a day after their last match, whatever comes between,
/// and is stored. A no holds for that one time; only who says it twice in a row ends it.
/// </summary>
sealed class Company(World world)
{
	/// <summary>Matches that make two players company, and no's in a row that part them.</summary>
	const int Enough = 2;

	/// <summary>Seconds that a tie lasts, and in which one can ask anybody for another match whom he has just played.</summary>
	const int Day = 86400, Recent = 15 * 60;

	/// <summary>Milliseconds without strangers for who has left a match; each further time doubles them. After so long without one all is forgotten.</summary>
	const long FirstPause = 60 * 1000, Forgotten = 60 * FirstPause;

	readonly Dictionary<uint, (long Pause, long Until)> alone = [];

	bool Holds(Tie tie) => world.Left(tie.At + Day, Day) > 0;

	/// <summary>What the first one keeps of the other one.</summary>
	Tie? Find(uint player, uint other) =>
		world.Players.Find(player)?.Matches.Ties.TryGetValue(other, out var tie) == true && Holds(tie) ? tie : null;

	Tie Open(uint player, uint other)
	{
		var ties = world.Players[player].Matches.Ties;
		foreach (var (lapsed, _) in ties.Where(tie => !Holds(tie.Value)).ToArray())
			ties.Remove(lapsed);
		return ties.TryGetValue(other, out var known) ? known : ties[other] = new() { At = world.Now };
	}

	IEnumerable<Tie> Both(uint one, uint other) => [Open(one, other), Open(other, one)];

	/// <summary>Their match begins.</summary>
	/// <param name="hasAsked">the first one has asked for the other one by name, or answered him</param>
	/// <param name="isAsked">the other one has</param>
	public void Meet(uint one, uint other, bool hasAsked, bool isAsked)
	{
		foreach (var (tie, asked) in new[] { (Open(one, other), hasAsked), (Open(other, one), isAsked) })
			(tie.At, tie.Agreed, tie.Refused, tie.Left) = (world.Now, tie.Agreed || asked, 0, false);
	}

	/// <summary>Their match is over.</summary>
	/// <param name="isFinished">it was played to its end</param>
	public void Part(uint one, uint other, bool isFinished)
	{
		foreach (var tie in Both(one, other))
			(tie.At, tie.Finished) = (world.Now, tie.Finished + (isFinished ? 1 : 0));
	}

	/// <summary>He does not want to play the other one now.</summary>
	public void Refuse(uint player, uint other)
	{
		Open(player, other).Refused++;
		if (HasHadEnough(player, other))
			foreach (var tie in new[] { Find(player, other), Find(other, player) }.OfType<Tie>())
				(tie.Finished, tie.Agreed) = (0, false);
	}

	/// <summary>He has said no again and again, and is not called by the other one any more until they have met.</summary>
	public bool HasHadEnough(uint player, uint other) => Find(player, other) is { Refused: >= Enough };

	/// <summary>One of them did not stay for the first ball of their last match.</summary>
	/// <param name="leaver">is not led back to the other one, unless that one asks for him</param>
	public bool HasLeft(uint leaver, uint other) => Find(other, leaver) is { Left: true };

	/// <summary>Of a call that was refused only one of them keeps anything.</summary>
	public bool HaveMet(uint one, uint other) => Find(one, other) != null && Find(other, one) != null;

	public bool AreTogether(uint one, uint other) => Find(one, other) is { Left: false } tie && Find(other, one) is { Left: false } theirs
		&& (tie.Agreed && theirs.Agreed || world.Matches.AreFew && (tie.Agreed || theirs.Agreed || tie.Finished >= Enough));

	/// <summary>Each of them has wanted just the other one: they have not only met by chance, nor is one of them glad of anybody.</summary>
	public bool AreFriends(uint one, uint other) => AreTogether(one, other) && Find(one, other) is { Agreed: true } && Find(other, one) is { Agreed: true };

	/// <summary>He may ask the other one for a match.</summary>
	public bool MayAsk(uint player, uint other) =>
		AreTogether(player, other) || Find(other, player) is { Refused: 0 } tie && world.Left(tie.At + Recent, Recent) > 0;

	/// <summary>Whom he may ask.</summary>
	public IEnumerable<uint> Of(uint player) => Known(player).Where(other => MayAsk(player, other));

	/// <summary>Whom he has played last comes first.</summary>
	IEnumerable<uint> Known(uint player) => world.Players[player].Matches.Ties.OrderByDescending(static tie => tie.Value.At).Select(static tie => tie.Key);

	/// <summary>They only happen to meet, and one of them did not want to the last time.</summary>
	public bool AvoidEachOther(uint one, uint other) => !AreFriends(one, other) && (Find(one, other) is { Refused: > 0 } || Find(other, one) is { Refused: > 0 });

	/// <summary>One of them has wanted just the other one.</summary>
	bool HasAsked(uint one, uint other) => Find(one, other) is { Agreed: true } || Find(other, one) is { Agreed: true };

	/// <summary>Who of his company is free, or plays just now, unless they have met by nothing but chance. Friends come before whom he only happens to meet, and whom he has played last before others.</summary>
	public IEnumerable<uint> Around(uint player) => Known(player).Where(other => world.Matches.MayCome(other) && AreTogether(player, other) && !AvoidEachOther(player, other)
		&& (world.Matches.IsFree(other) || HasAsked(player, other)))
		.OrderByDescending(other => AreFriends(player, other));

	/// <summary>A friend who plays the career, and is left in peace there.</summary>
	public uint? InCareer(uint player) => Known(player).Where(other => world.Online.ContainsKey(other) && world.Matches.InCareer.Contains(other) && AreFriends(player, other)).Select(static other => (uint?)other).FirstOrDefault();

	/// <summary>Their match has ended before it was decided, because one of them was not there any more. A broken link is no ill will.</summary>
	/// <param name="isPaid">it has cost him something; else he could do so to one after another</param>
	/// <param name="wasNeverPlayed">no ball was kicked</param>
	public void Leave(Side leaver, Side other, bool isPaid, bool wasNeverPlayed)
	{
		if (leaver.HasGivenUp)
		{
			Open(other.Id, leaver.Id).Left |= wasNeverPlayed;
			// Who has never stayed to the end takes his yes back, or he could make himself company of anybody.
			foreach (var tie in Both(leaver.Id, other.Id))
				tie.Agreed &= tie.Finished > 0;
		}
		if (isPaid)
			return;

		var pause = alone.TryGetValue(leaver.Id, out var before) && world.Milliseconds < before.Until + Forgotten ? Math.Min(2 * before.Pause, Forgotten) : FirstPause;
		alone[leaver.Id] = (pause, world.Milliseconds + pause);
	}

	/// <summary>He has left a match, and for a while meets only company, and who has asked for him.</summary>
	public bool IsAlone(uint player) => alone.TryGetValue(player, out var left) && world.Milliseconds < left.Until;
}
