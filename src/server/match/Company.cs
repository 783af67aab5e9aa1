namespace Server;

/// <summary>
/// Who has just played whom: until one of them plays somebody else, or some minutes are over. And who has run away from whom. Whom one
/// has met is known until the server ends.
/// </summary>
sealed class Company(World world)
{
	const long Longest = 15 * 60 * 1000;

	/// <summary>Milliseconds without people for who has left a match before its first ball; each further time doubles them. After so long without one all is forgotten.</summary>
	const long FirstPause = 60 * 1000, Forgotten = 60 * FirstPause;

	readonly Dictionary<uint, (uint Other, long Until)> others = [];
	readonly HashSet<(uint, uint)> met = [], apart = [];
	readonly Dictionary<uint, (long Pause, long Until)> alone = [];

	static (uint, uint) Pair(uint one, uint other) => one < other ? (one, other) : (other, one);

	public void Join(uint one, uint other)
	{
		var until = world.Milliseconds + Longest;
		(others[one], others[other]) = ((other, until), (one, until));
		met.Add(Pair(one, other));
	}

	public bool HaveMet(uint one, uint other) => met.Contains(Pair(one, other));

	public void Part(uint player)
	{
		if (others.Remove(player, out var with))
			others.Remove(with.Other);
	}

	/// <summary>With whom he could play again. Whose link has broken may be back in a moment.</summary>
	public uint? Of(uint player) =>
		others.TryGetValue(player, out var with) && world.Milliseconds < with.Until && world.Matches.Of(with.Other) == null ? with.Other : null;

	/// <summary>Their match has ended before it was decided, because one of them was not there any more. A broken link is no ill will.</summary>
	/// <param name="begun">a ball was kicked</param>
	public void Leave(Side leaver, Side other, bool begun)
	{
		if (!begun)
		{
			var pause = alone.TryGetValue(leaver.Id, out var last) && world.Milliseconds < last.Until + Forgotten ? Math.Min(2 * last.Pause, Forgotten) : FirstPause;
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
