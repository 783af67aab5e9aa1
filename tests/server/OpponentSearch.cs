namespace Tests;

enum SearchKind { Play, Rematch, AcceptInvitation, OtherOpponent }

/// <summary>A simulated player's search for an opponent.</summary>
/// <param name="StartTime">Start of the search, in seconds since the start of the simulation</param>
/// <param name="NamedOpponent">The wanted opponent; with <see cref="SearchKind.OtherOpponent"/>, the unwanted one</param>
/// <param name="Inviter">The player whose invitation was on the screen</param>
sealed record OpponentSearch(Person Person, double StartTime, SearchKind Kind, string NamedOpponent, string Inviter)
{
	/// <summary>The opponent whom the screen names during the search.</summary>
	public string AwaitedOpponent { get; set; } = "";

	/// <summary>When another player could last have joined this search, in seconds since the start of the simulation.</summary>
	public double LastJoinableTime { get; set; } = StartTime;

	/// <summary>The longest time in which the player waited although no one could come, in seconds.</summary>
	public double HopelessWait { get; set; }

	/// <summary>Whether the screen says that the awaited opponent is still playing.</summary>
	public bool IsOpponentPlaying { get; set; }

	/// <summary>Whether the screen has offered to find someone else.</summary>
	public bool OffersOtherOpponent { get; set; }

	/// <summary>Whether the screen has explained the wait in time.</summary>
	public bool IsExplained { get; set; }

	/// <summary>Whether the search has led to a friend or to an inviter.</summary>
	public bool FoundFriend { get; set; }

	/// <summary>Whether it was fair to expect the player's friend.</summary>
	public bool FriendCouldJoin { get; init; }

	/// <summary>Whether fewer than ten players were online, this one included.</summary>
	public bool AreFewPlayersOnline { get; init; }

	/// <summary>Whether no other player was online.</summary>
	public bool IsOnlyPlayerOnline { get; init; }

	public bool Accepts(Person other) =>
		Kind == SearchKind.Play || Kind == SearchKind.OtherOpponent != (NamedOpponent == other.Name);

	/// <summary>Whether this search can lead to the friend.</summary>
	public bool LeadsTo(Person friend) => Kind != SearchKind.OtherOpponent && Accepts(friend);
}
