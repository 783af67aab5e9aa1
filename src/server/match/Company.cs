namespace Server;

/// <summary>
/// Who are friends: one of them has taken up a challenge of the other one. It lasts until a day after their last match, whatever comes
/// between, and is stored.
/// </summary>
sealed class Company(World world)
{
	/// <summary>Seconds for which two remember each other.</summary>
	const int Day = 86400;

	/// <summary>Milliseconds without strangers for who has left a second match; each further time doubles them. After so long without one all is forgotten.</summary>
	const long FirstPause = 60 * 1000, Forgotten = 60 * FirstPause;

	readonly Dictionary<uint, (long Pause, long Until)> alone = [];

	bool Holds(Tie tie) => world.RemainingWait(tie.At + Day, Day) > 0;

	Tie? Find(uint player, uint other) =>
		world.Players.Find(player)?.Matches.Ties.TryGetValue(other, out var tie) == true && Holds(tie) ? tie : null;

	public bool HaveMet(uint one, uint other) => Find(one, other) != null;

	public bool AreFriends(uint one, uint other) => Find(one, other) is { Agreed: true } && Find(other, one) is { Agreed: true };

	/// <summary>Whom he has played last comes first.</summary>
	public IEnumerable<uint> Friends(uint player) => world.Players[player].Matches.Ties.Where(tie => tie.Value.Agreed && AreFriends(player, tie.Key))
		.OrderByDescending(static tie => tie.Value.At).Select(static tie => tie.Key);

	/// <summary>Their match begins, or is over.</summary>
	/// <param name="asFriends">one of them has taken up the other one's challenge</param>
	public void Meet(uint one, uint other, bool asFriends)
	{
		foreach (var (player, met) in new[] { (one, other), (other, one) })
		{
			var ties = world.Players[player].Matches.Ties;
			foreach (var (lapsed, _) in ties.Where(tie => !Holds(tie.Value)).ToArray())
				ties.Remove(lapsed);
			ties[met] = new() { At = world.Now, Agreed = asFriends || ties.TryGetValue(met, out var before) && before.Agreed };
		}
	}

	/// <summary>He was not there any more before their match was decided, and it has cost him nothing: else he could do so to one after another.</summary>
	public void Leave(uint player)
	{
		var pause = alone.TryGetValue(player, out var before) && world.Milliseconds < before.Until + Forgotten ? Math.Clamp(2 * before.Pause, FirstPause, Forgotten) : 0;
		alone[player] = (pause, world.Milliseconds + pause);
	}

	/// <summary>He leaves match after match, and for a while meets only friends, and who asks for him by name.</summary>
	public bool IsAlone(uint player) => alone.TryGetValue(player, out var left) && world.Milliseconds < left.Until;
}
