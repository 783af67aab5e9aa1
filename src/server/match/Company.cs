namespace Server;

/// <summary>
/// Who has played whom. Two who have finished two matches of a day are company: until midnight each of them would rather play the other
/// one than a stranger, whatever they do in between. It ends when one of them does not want to, and begins again with their next match.
/// Also who has run away from whom. Whom one has met is known until the server ends.
/// </summary>
sealed class Company(World world)
{
	/// <summary>Matches of a day that make two players company.</summary>
	const int Enough = 2;

	/// <summary>Milliseconds in which one can ask for another match whom he has played last.</summary>
	const long Longest = 15 * 60 * 1000;

	/// <summary>Milliseconds without people for who has left a match before its first ball; each further time doubles them. After so long without one all is forgotten.</summary>
	const long FirstPause = 60 * 1000, Forgotten = 60 * FirstPause;

	readonly Dictionary<uint, (uint Other, long Until)> last = [];
	readonly HashSet<(uint, uint)> met = [], apart = [];
	readonly Dictionary<uint, (long Pause, long Until)> alone = [];

	/// <summary>Of this day.</summary>
	readonly Dictionary<(uint, uint), int> finished = [];
	readonly HashSet<(uint, uint)> refused = [];

	/// <summary>Each one's company of this day; whom he has played last stands at the end.</summary>
	readonly Dictionary<uint, List<uint>> friends = [];
	long day;

	static (uint, uint) Pair(uint one, uint other) => one < other ? (one, other) : (other, one);

	void BeginDay()
	{
		if (day == world.Day)
			return;

		day = world.Day;
		finished.Clear();
		refused.Clear();
		friends.Clear();
	}

	List<uint> Friends(uint player)
	{
		BeginDay();
		return friends.TryGetValue(player, out var list) ? list : friends[player] = [.. Before(player)];
	}

	/// <summary>Whom he has played often enough today before this server began.</summary>
	IEnumerable<uint> Before(uint player) => world.Players.Find(player)?.Matches is { } record && record.PairsDay == world.Day
		? record.Pairs.Where(static pair => pair.Value >= Enough).Select(static pair => pair.Key) : [];

	/// <summary>Their match is over.</summary>
	/// <param name="isFinished">it was played to its end</param>
	public void Join(Side home, Side away, bool isFinished)
	{
		var (one, other) = (home.Id, away.Id);
		var until = world.Milliseconds + Longest;
		(last[one], last[other]) = ((other, until), (one, until));
		met.Add(Pair(one, other));
		BeginDay();
		refused.Remove(Pair(one, other));
		if (!isFinished)
		{
			if (home.HasGivenUp || away.HasGivenUp)
				Divide(one, other);
		}
		else if ((finished[Pair(one, other)] = finished.GetValueOrDefault(Pair(one, other)) + 1) >= Enough)
		{
			Unite(one, other);
			Unite(other, one);
		}
	}

	void Unite(uint player, uint other)
	{
		Friends(player).Remove(other);
		Friends(player).Add(other);
	}

	public bool HaveMet(uint one, uint other) => met.Contains(Pair(one, other));

	public bool AreTogether(uint one, uint other) => Friends(one).Contains(other);

	/// <summary>One of them does not want to play the other one now.</summary>
	public void Part(uint one, uint other)
	{
		Divide(one, other);
		refused.Add(Pair(one, other));
		foreach (var (player, second) in new[] { (one, other), (other, one) })
			if (last.TryGetValue(player, out var with) && with.Other == second)
				last.Remove(player);
	}

	void Divide(uint one, uint other)
	{
		Friends(one).Remove(other);
		Friends(other).Remove(one);
	}

	/// <summary>Since their last match one of them has said so. They meet only where nobody else is there.</summary>
	public bool HaveParted(uint one, uint other)
	{
		BeginDay();
		return refused.Contains(Pair(one, other));
	}

	/// <summary>He may ask the other one for a match.</summary>
	public bool MayAsk(uint player, uint other) =>
		last.TryGetValue(player, out var with) && with.Other == other && world.Milliseconds < with.Until || AreTogether(player, other);

	/// <summary>Whom he may ask.</summary>
	public IEnumerable<uint> Of(uint player) => Friends(player).Append(last.GetValueOrDefault(player).Other).Where(other => MayAsk(player, other));

	/// <summary>Whom of his company he would meet now.</summary>
	public uint? Free(uint player)
	{
		var place = Friends(player).FindLastIndex(other => world.Matches.IsFree(other) && !world.Online[other].IsSilent);
		return place < 0 ? null : Friends(player)[place];
	}

	/// <summary>Their match has ended before it was decided, because one of them was not there any more. A broken link is no ill will.</summary>
	/// <param name="begun">a ball was kicked</param>
	public void Leave(Side leaver, Side other, bool begun)
	{
		if (!begun)
		{
			var pause = alone.TryGetValue(leaver.Id, out var before) && world.Milliseconds < before.Until + Forgotten ? Math.Min(2 * before.Pause, Forgotten) : FirstPause;
			alone[leaver.Id] = (pause, world.Milliseconds + pause);
		}
		else if (!leaver.IsCutOff)
			apart.Add(Pair(leaver.Id, other.Id));
	}

	/// <summary>One of them has left the other one in the middle of a match.</summary>
	public bool AreApart(uint one, uint other) => apart.Contains(Pair(one, other));

	/// <summary>Both want to meet again.</summary>
	public void Forgive(uint one, uint other) => apart.Remove(Pair(one, other));

	/// <summary>He has left a match before its first ball, and meets nobody for a while who has not asked for him.</summary>
	public bool IsAlone(uint player) => alone.TryGetValue(player, out var left) && world.Milliseconds < left.Until;
}
