namespace Server;

/// <summary>Remembers whom players have played, whose invitations they have declined, and who keeps leaving matches.</summary>
sealed class Acquaintances(World world)
{
	/// <summary>How long the server remembers two players as past opponents or friends after their last match, in seconds.</summary>
	const int MemoryTime = 86400;

	/// <summary>How many times two players must choose to play each other before they count as friends.</summary>
	const int ChoicesOfFriends = 2;

	const long Minute = 60 * 1000, TenMinutes = 10 * Minute, Hour = 60 * Minute;

	readonly Dictionary<(uint Inviter, uint Invited), (int Times, long At)> refusals = [];
	readonly Dictionary<uint, (long Pause, long Until)> leavers = [];

	bool IsRemembered(PastOpponent opponent) => world.RemainingWait(opponent.LastMatchAt + MemoryTime, MemoryTime) > 0;

	PastOpponent? FindPastOpponent(uint player, uint other) =>
		world.Players.Find(player)?.Matches.PastOpponents.TryGetValue(other, out var opponent) == true && IsRemembered(opponent) ? opponent : null;

	public bool HaveMet(uint one, uint other) => FindPastOpponent(one, other) != null;

	public bool AreFriends(uint one, uint other) =>
		FindPastOpponent(one, other)?.ChosenMatches >= ChoicesOfFriends
		&& FindPastOpponent(other, one)?.ChosenMatches >= ChoicesOfFriends;

	/// <summary>Returns a player's friends, starting with the most recent opponent.</summary>
	public IEnumerable<uint> Friends(uint player) => world.Players[player].Matches.PastOpponents.Where(past => AreFriends(player, past.Key))
		.OrderByDescending(static past => past.Value.LastMatchAt).Select(static past => past.Key);

	/// <summary>Records that two players have started or finished a match against each other.</summary>
	public void RecordMatch(uint one, uint other, bool byChoice)
	{
		var wantedToPlay = byChoice || AreFriends(one, other);
		foreach (var (player, met) in new[] { (one, other), (other, one) })
		{
			var opponents = world.Players[player].Matches.PastOpponents;
			foreach (var (forgotten, _) in opponents.Where(past => !IsRemembered(past.Value)).ToArray())
				opponents.Remove(forgotten);
			opponents[met] = new()
			{
				LastMatchAt = world.Now,
				ChosenMatches = (opponents.TryGetValue(met, out var before) ? before.ChosenMatches : 0) + (byChoice ? 1 : 0),
			};
			if (wantedToPlay)
				ForgetRefusals(player, met);
		}
	}

	public void Decline(uint inviter, uint invited) =>
		refusals[(inviter, invited)] = (Refusals(inviter, invited, TenMinutes) + 1, world.ActiveMilliseconds);

	/// <summary>
	/// Lets a player invite another one again who has declined. Call this when the invited player wants to play the inviter after all.
	/// </summary>
	public void ForgetRefusals(uint inviter, uint invited) => refusals.Remove((inviter, invited));

	int Refusals(uint inviter, uint invited, long within) =>
		refusals.TryGetValue((inviter, invited), out var last) && world.ActiveMilliseconds < last.At + within ? last.Times : 0;

	/// <summary>
	/// Whether a player has declined an invitation and can't be invited again yet. The inviter must wait one minute after the first
	/// refusal, and ten minutes after another.
	/// </summary>
	/// <param name="isPersonal">
	/// Whether the inviter only wants this opponent. They can then repeat the invitation immediately after one refusal, or after any number
	/// of refusals if the two are friends
	/// </param>
	public bool HasDeclined(uint inviter, uint invited, bool isPersonal) => isPersonal
		? Refusals(inviter, invited, TenMinutes) > 1 && !AreFriends(inviter, invited)
		: Refusals(inviter, invited, TenMinutes) > 1 || Refusals(inviter, invited, Minute) > 0;

	/// <summary>
	/// Records that a player has left a match early. If they do so again within an hour, they can't play against strangers for one minute,
	/// then two, four and so on, up to an hour.
	/// </summary>
	public void NoteLeaver(uint player)
	{
		var pause = leavers.TryGetValue(player, out var before) && world.ActiveMilliseconds < before.Until + Hour
			? Math.Clamp(2 * before.Pause, Minute, Hour)
			: 0;
		leavers[player] = (pause, world.ActiveMilliseconds + pause);
	}

	/// <summary>Whether a player currently can't play against strangers, because they keep leaving matches.</summary>
	public bool IsLeaver(uint player) => leavers.TryGetValue(player, out var left) && world.ActiveMilliseconds < left.Until;
}
