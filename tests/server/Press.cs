namespace Tests;

enum Key { Play, Again, Answer, SomebodyElse }

/// <summary>Somebody wants to play.</summary>
/// <param name="At">seconds since the server has opened</param>
/// <param name="Wish">whom he wants; with <see cref="Key.SomebodyElse"/> whom he does not want</param>
/// <param name="Caller">who calls him just then</param>
sealed record Press(Person Person, double At, Key Key, string Wish, string Caller)
{
	/// <summary>For whom he waits, as he reads.</summary>
	public string Awaited { get; set; } = "";

	/// <summary>When somebody could last have joined this player, in seconds since the server has opened.</summary>
	public double LastHope { get; set; } = At;

	/// <summary>The longest time in which the player has waited although nobody could have come, in seconds.</summary>
	public double HopelessWait { get; set; }

	/// <summary>That one is still playing.</summary>
	public bool StillPlays { get; set; }

	/// <summary>He has read so, and could go on at once.</summary>
	public bool HasChoice { get; set; }

	/// <summary>It was worth waiting for.</summary>
	public bool IsExplained { get; set; }

	/// <summary>It has led to a friend, or to somebody who has called him.</summary>
	public bool FoundFriend { get; set; }

	/// <summary>His friend could have come then.</summary>
	public bool FriendCouldCome { get; init; }

	/// <summary>Then fewer than ten were there, he among them.</summary>
	public bool IsAmongFew { get; init; }

	/// <summary>Then nobody else was there.</summary>
	public bool IsAlone { get; init; }

	/// <summary>Seconds after which he has an opponent, unless he reads for whom he waits. Whoever is called meanwhile has time to answer.</summary>
	public double LongestWait => IsExplained || Key == Key.Again ? double.PositiveInfinity : Key != Key.Play ? 7 : IsAmongFew ? 27 : 11;

	public bool Welcomes(Person other) => Key == Key.Play || Key == Key.SomebodyElse != (Wish == other.Name);

	/// <summary>He would be led to his friend.</summary>
	public bool LeadsTo(Person friend) => Key != Key.SomebodyElse && Welcomes(friend);
}
