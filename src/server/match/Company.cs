namespace Server;

/// <summary>
/// Two people who have played each other stay together: until one of them plays somebody else, or some minutes are over. Whom one
/// has met is known until the server ends.
/// </summary>
sealed class Company(World world)
{
	const long Longest = 5 * 60 * 1000;

	readonly Dictionary<uint, (uint Other, long Until)> others = [];
	readonly HashSet<(uint, uint)> met = [];

	public void Join(uint one, uint other)
	{
		var until = world.Milliseconds + Longest;
		(others[one], others[other]) = ((other, until), (one, until));
		met.Add((one, other));
	}

	public bool HaveMet(uint one, uint other) => met.Contains((one, other)) || met.Contains((other, one));

	public void Part(uint player)
	{
		if (others.Remove(player, out var with))
			others.Remove(with.Other);
	}

	/// <summary>With whom he could play again at once.</summary>
	public uint? Of(uint player) =>
		others.TryGetValue(player, out var with) && world.Milliseconds < with.Until && world.Matches.IsFree(with.Other) ? with.Other : null;
}
