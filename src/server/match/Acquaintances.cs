namespace Server;

/// <summary>
/// Who are friends: one of them has taken up a challenge of the other one. It lasts until a day after their last match, whatever comes
/// between, and is stored.
/// </summary>
sealed class Acquaintances(World world)
{
	/// <summary>Seconds for which two remember each other.</summary>
	const int Day = 86400;

	/// <summary>Milliseconds without strangers for who has left a second match; each further time doubles them. After so long without one all is forgotten.</summary>
	const long FirstPause = 60 * 1000, Forgotten = 60 * FirstPause;

	readonly Dictionary<uint, (long Pause, long Until)> alone = [];

	bool Holds(PastOpponent past) => world.RemainingWait(past.At + Day, Day) > 0;

	PastOpponent? Find(uint player, uint other) =>
		world.Players.Find(player)?.Matches.PastOpponents.TryGetValue(other, out var past) == true && Holds(past) ? past : null;

	public bool HaveMet(uint one, uint other) => Find(one, other) != null;

	public bool AreFriends(uint one, uint other) => Find(one, other) is { Agreed: true } && Find(other, one) is { Agreed: true };

	/// <summary>Whom he has played last comes first.</summary>
	public IEnumerable<uint> Friends(uint player) => world.Players[player].Matches.PastOpponents.Where(past => past.Value.Agreed && AreFriends(player, past.Key))
		.OrderByDescending(static past => past.Value.At).Select(static past => past.Key);

	/// <summary>Their match begins, or is over.</summary>
	/// <param name="asFriends">one of them has taken up the other one's challenge</param>
	public void Meet(uint one, uint other, bool asFriends)
	{
		foreach (var (player, met) in new[] { (one, other), (other, one) })
		{
			var opponents = world.Players[player].Matches.PastOpponents;
			foreach (var (lapsed, _) in opponents.Where(past => !Holds(past.Value)).ToArray())
				opponents.Remove(lapsed);
			opponents[met] = new() { At = world.Now, Agreed = asFriends || opponents.TryGetValue(met, out var before) && before.Agreed };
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
