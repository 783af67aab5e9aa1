using Zt4Proto;

namespace Server;

/// <summary>Finds an opponent for every player who presses "Play". If no other player accepts, the opponent is a robot.</summary>
sealed class Matchmaker(World world)
{
	/// <summary>How many strangers a matchmaking search can invite.</summary>
	const int MaxInvited = 20;

	/// <summary>How many online players a matchmaking search checks per second when it looks for players to invite.</summary>
	const int MaxChecked = 100;

	/// <summary>How long a friend who is playing the career may take to answer an invitation to a match, in seconds.</summary>
	const int CareerWait = 120;

	readonly int robotDelay = 1000 * world.Settings.Int("match", "robot_after");
	readonly List<(uint MinPlayers, int Seconds)> answerSeconds = world.Settings.Pairs("match", "answer_seconds");

	/// <summary>The running matchmaking searches by player id, the latest one last.</summary>
	readonly OrderedDictionary<uint, Search> searches = [];

	/// <summary>
	/// How long each player has ignored invitations to matches: the total for past invitations, and when the current invitation appeared,
	/// both in milliseconds. Matchmaking doesn't wait for players who ignore invitations for too long.
	/// </summary>
	readonly Dictionary<uint, (long EarlierMilliseconds, long? CurrentSince)> ignored = [];

	/// <summary>Limits how many invitations to matches a player receives.</summary>
	readonly RateLimiter<(uint Inviter, uint Invited)> invitationLimiter = new(world, new(Burst: 4, Interval: 30));

	/// <summary>What the searching player's screen says about a possible opponent.</summary>
	enum OpponentStatus
	{
		NotComing,
		InCareer,
		/// <summary>The opponent may join after their current match. The screen shows no countdown.</summary>
		InMatch,
		/// <summary>The screen shows a countdown of <see cref="MatchRule.FriendTimeout"/> seconds.</summary>
		InvitedAsFriend,
		/// <summary>The screen shows a countdown of <see cref="MatchRule.StrangerTimeout"/> seconds.</summary>
		InvitedAsStranger,
	}

	/// <param name="WantedOpponent">
	/// Id of the opponent that the player wants, because they asked for a rematch or accepted an invitation; otherwise null
	/// </param>
	/// <param name="UnwantedOpponent">
	/// Id of an opponent to avoid, because the player has pressed "Find someone else"; otherwise null
	/// </param>
	sealed record Search(uint Player, ChallengeMsg Request, StadiumItem Stadium, uint? WantedOpponent, uint? UnwantedOpponent)
	{
		/// <summary>
		/// Whether the player has pressed "Find someone else". The search then accepts any other opponent quickly, instead of waiting for
		/// friends.
		/// </summary>
		public bool WantsQuickMatch => Request.ChallengeType != ChallengeType.ChallengeNone;

		/// <summary>
		/// The opponent for whom the matchmaking search waits, or null. While it waits for a friend, the player isn't matched with
		/// strangers.
		/// </summary>
		public uint? AwaitedOpponent { get; set; } = WantedOpponent;

		/// <summary>
		/// When the time limit of this search started, in milliseconds of the server's clock. After the time limit, the player gets a robot
		/// as the opponent. If few players are online, the time limit keeps restarting while one of them could still accept an invitation.
		/// </summary>
		public long Start { get; set; }

		/// <summary>The possible opponent that the searching player's screen shows, or null.</summary>
		public (uint Opponent, OpponentStatus Status)? Shown { get; set; }

		public Dictionary<uint, Invitation> Invitations { get; } = [];

		public Scheduler.Timer? NextUpdate { get; set; }
	}

	/// <param name="Session">The connection that has received the invitation, or null after a disconnect</param>
	/// <param name="Until">
	/// When the search stops waiting for the invited player's answer, in milliseconds of the server's clock; 0 after a refusal
	/// </param>
	readonly record struct Invitation(Session? Session, long Until);

	Acquaintances Acquaintances => world.Matches.Acquaintances;

	/// <summary>How many seconds a stranger has to answer an invitation to a match.</summary>
	int StrangerAnswerSeconds => answerSeconds.Last(step => step.MinPlayers <= world.Online.Count).Seconds;

	/// <summary>Whether few players are online. If so, matchmaking waits longer for the answers of invited players.</summary>
	bool AreFewPlayersOnline => StrangerAnswerSeconds >= MatchRule.StrangerTimeout;

	/// <summary>Starts a matchmaking search, or replaces the player's current one.</summary>
	public void StartSearch(Session session, ChallengeMsg request)
	{
		var player = session.PlayerId;
		var stadium = world.Catalogues.Stadiums[session.Stadium];
		if (searches.TryGetValue(player, out var running) && running.Stadium == stadium && running.Request.Equals(request))
			return;

		Stop(player);
		// The request can contain the name of another player. After "Find someone else", this is the opponent to avoid. Otherwise, it's the
		// opponent that the player wants.
		uint? named = request.Room.Length > 0 ? world.Names.Owner(request.Room) : null;
		var search = request.ChallengeType != ChallengeType.ChallengeNone
			? new Search(player, request, stadium, WantedOpponent: null, UnwantedOpponent: named)
			: new Search(player, request, stadium,
				WantedOpponent: named is { } opponent && CanWaitFor(player, opponent) ? opponent : null, UnwantedOpponent: null);
		search.Start = world.ActiveMilliseconds;
		search.AwaitedOpponent ??= FindFriend(search);
		if (search.AwaitedOpponent is { } awaitedOpponent && world.Invites.AcceptRematch(session.Player, awaitedOpponent))
			return;

		searches[player] = search;
		UpdateSearch(search);
	}

	bool CanWaitFor(uint player, uint opponent) =>
		(InvitationsTo(player).Any(search => search.Player == opponent) || Acquaintances.AreFriends(player, opponent)
			|| Acquaintances.HaveMet(player, opponent) && world.Matches.Of(opponent) == null)
		&& !IsSuspicious(player) && !IsSuspicious(opponent);

	/// <summary>Looks for an opponent for a searching player, every second until the matchmaking search ends.</summary>
	void UpdateSearch(Search search)
	{
		if (search is { WantedOpponent: null, AwaitedOpponent: not null } && (search.AwaitedOpponent = FindFriend(search)) == null)
			search.Start = world.ActiveMilliseconds;
		if (FindSearchingOpponent(search) is { } other)
		{
			StartMatch(search, other);
			return;
		}

		Invite(search);
		var expected = Expected(search);
		if (expected.Count > 0 && AreFewPlayersOnline && !search.WantsQuickMatch)
			search.Start = world.ActiveMilliseconds;
		if (expected.Count > 0 || search.WantedOpponent == null && world.ActiveMilliseconds < search.Start + robotDelay)
		{
			ShowExpected(search, expected);
			search.NextUpdate = world.Scheduler.After(1, () => UpdateSearch(search));
			return;
		}

		Stop(search.Player);
		if ((search.WantedOpponent ?? FindFriendToInviteAgain(search)) is { } absent)
			world.Send(search.Player, new ChallengeCanceledMsg { Reason = world.Players[absent].Nickname, IsOppOffline = true });
		else
			world.Matches.Begin(MatchTerms.At(search.Stadium), Side(search, search.Stadium),
				new(world, world.Robots.CreateOpponent(world.Players[search.Player], search.Stadium), hasStake: true));
	}

	// 1. Pairing two searching players

	/// <summary>Returns the best opponent for a player among the other searching players.</summary>
	Search? FindSearchingOpponent(Search search) => searches.Values
		.Where(other => (other.AwaitedOpponent == other.WantedOpponent || Acquaintances.AreFriends(search.Player, other.Player))
			// The previous condition doesn't affect the result, but it avoids loading the records of players who are waiting for a friend.
			&& Accepts(search, other.Player) && Accepts(other, search.Player) && CanShareStadium(search, other))
		.MinBy(other => (search.AwaitedOpponent != other.Player,
			!Acquaintances.AreFriends(search.Player, other.Player),
			other.AwaitedOpponent != search.Player,
			other.Stadium != search.Stadium,
			Math.Abs(world.Players[other.Player].Fans - world.Players[search.Player].Fans)));

	/// <summary>
	/// Whether the searching player can currently be matched with this opponent. For example, strangers aren't accepted while the search is
	/// waiting for a friend.
	/// </summary>
	bool Accepts(Search search, uint opponent)
	{
		if (opponent == search.Player || opponent == search.UnwantedOpponent)
			return false;
		// On a busy server, a past opponent only has a few seconds to accept a rematch. After that, other players can take their place.
		var waitsForNamed = search.WantedOpponent is { } named
			&& (AreFewPlayersOnline || Acquaintances.AreFriends(search.Player, named) || world.ActiveMilliseconds < search.Start + robotDelay);
		// Players who keep leaving matches aren't matched with strangers, unless the other player is waiting for them, for example for a
		// rematch.
		var acceptsStranger = search.AwaitedOpponent == search.WantedOpponent && !Acquaintances.IsLeaver(opponent)
			&& (!Acquaintances.IsLeaver(search.Player) || IsWaitingFor(opponent, search.Player));
		return (waitsForNamed ? opponent == search.WantedOpponent : acceptsStranger || IsFriend(search, opponent))
			&& !IsSuspicious(search.Player) && !IsSuspicious(opponent);
	}

	bool IsFriend(Search search, uint player) => player == search.WantedOpponent || Acquaintances.AreFriends(search.Player, player);

	bool IsSuspicious(uint player) => world.Matches.Disputes.IsSuspicious(world.Players[player]);

	/// <summary>
	/// Whether the stadiums that two searching players have chosen allow a match. If many players are online, strangers must have chosen
	/// the same stadium. After a few seconds, any stadium is allowed, because the players would otherwise get robots as opponents.
	/// </summary>
	bool CanShareStadium(Search one, Search other) => one.Stadium == other.Stadium || AreFewPlayersOnline
		|| IsFriend(one, other.Player) || IsFriend(other, one.Player)
		|| world.ActiveMilliseconds >= Math.Min(one.Start, other.Start) + robotDelay;

	// 2. Waiting for friends and invited players

	/// <summary>
	/// Returns a friend for whom the matchmaking search should wait, or null. The friend must be able to join soon, for example after their
	/// current match.
	/// </summary>
	uint? FindFriend(Search search) => search.WantsQuickMatch || IsSuspicious(search.Player) ? null : Acquaintances.Friends(search.Player)
		.Where(friend => !world.Matches.InCareer.Contains(friend) && !IsSuspicious(friend) && CanStillJoin(search, friend))
		.Select(static friend => (uint?)friend).FirstOrDefault();

	/// <summary>
	/// Returns a friend who hasn't accepted the invitation but may be ready soon, or null. The player then decides whether to invite them
	/// again. A match against a robot would make both friends wait. Older clients, which don't confirm rewards either, can't ask this
	/// question.
	/// </summary>
	uint? FindFriendToInviteAgain(Search search) =>
		search.WantsQuickMatch || IsSuspicious(search.Player) || !world.Online[search.Player].CanConfirmRewards
			? null
			: Acquaintances.Friends(search.Player)
				.Where(friend => world.Matches.IsFree(friend) && !IsUnresponsive(friend)
					&& !searches.ContainsKey(friend) && !IsSuspicious(friend)
					&& AnswerSeconds(search, friend) > 0)
				.Select(static friend => (uint?)friend).FirstOrDefault();

	/// <summary>Whether the player is online but their client has stopped responding, for example because the computer is asleep.</summary>
	bool IsUnresponsive(uint player) => world.Online.TryGetValue(player, out var session) && session.IsUnresponsive;

	/// <summary>Whether this player could still join the searching player's match, for example by accepting an invitation.</summary>
	bool CanStillJoin(Search search, uint player)
	{
		var match = world.Matches.Of(player);
		if (IsUnresponsive(player) || Acquaintances.HasDeclined(search.Player, player, search.WantedOpponent != null)
			|| (match != null || world.Matches.InCareer.Contains(player)) && !Acquaintances.AreFriends(search.Player, player))
			return false;
		if (match != null)
			return !match.IsPaused && (AreFewPlayersOnline || match.IsAboutToEnd);
		return search.Invitations.TryGetValue(player, out var invitation) ? world.ActiveMilliseconds < invitation.Until
			: AnswerSeconds(search, player) > 0 && !searches.ContainsKey(player) && world.Matches.IsFree(player);
	}

	/// <summary>Returns the players who could still accept this player's matchmaking invitation.</summary>
	List<uint> Expected(Search search)
	{
		if (search.AwaitedOpponent is { } awaitedOpponent)
			return CanStillJoin(search, awaitedOpponent) ? [awaitedOpponent] : [];

		var free = search.Invitations.Keys
			.Where(player => CanStillJoin(search, player) && world.Online.ContainsKey(player) && !searches.ContainsKey(player)
				&& !IsReserved(player))
			.ToList();
		if (AreFewPlayersOnline
			? search.WantsQuickMatch
			: free.Count > 0 || world.ActiveMilliseconds >= search.Start + 1000 * StrangerAnswerSeconds)
			return free;

		var finishing = world.Online.Keys
			.Where(player => world.Matches.Of(player) is { IsAboutToEnd: true, IsPaused: false } && CanInvite(search, player) && !IsReserved(player));
		return [.. finishing.Take(1), .. free];
	}

	bool IsReserved(uint player) => searches.Values.Any(search => search.AwaitedOpponent == player);

	/// <summary>Whether a player is searching for a match and waiting for this particular opponent.</summary>
	public bool IsWaitingFor(uint player, uint opponent) =>
		searches.TryGetValue(player, out var search) && search.AwaitedOpponent == opponent;

	public bool Accepts(uint player, uint opponent) => searches.TryGetValue(player, out var search) && Accepts(search, opponent);

	/// <summary>Invites other players to a match against the player who is searching for an opponent.</summary>
	void Invite(Search search)
	{
		IEnumerable<uint> players = search.WantedOpponent is { } named ? [named]
			: search.AwaitedOpponent != null ? Acquaintances.Friends(search.Player)
			: PlayersToInvite(search);
		foreach (var player in players.ToArray())
			if (world.Matches.Of(player) != null)
			{
				// Invite the player again after their match, because the client forgets invitations during a match.
				search.Invitations.Remove(player);
				// If the awaited friend loses the connection in the match, give them some time to return.
				if (player == search.AwaitedOpponent)
					search.Invitations[player] = new(null, world.ActiveMilliseconds + 1000 * MatchRule.ReconnectTimeout);
			}
			else if (world.Online.TryGetValue(player, out var session))
				Invite(search, session);
			else if (search.Invitations.TryGetValue(player, out var invitation) && invitation.Session != null)
				// If an invited player has lost the connection, give them some time to return before the search for an opponent continues
				// without them.
				search.Invitations[player] = new(null,
					Math.Min(invitation.Until, world.ActiveMilliseconds + 1000 * MatchRule.ReconnectTimeout));
	}

	uint nextChecked;

	/// <summary>
	/// Returns the online players that a search can invite. If there are many, each call returns another part of them, because checking
	/// thousands of players for each search would block the server.
	/// </summary>
	IEnumerable<uint> PlayersToInvite(Search search) => world.Online.Count <= MaxChecked ? world.Online.Keys
		: world.Online.Keys.Skip((int)((nextChecked += MaxChecked) % world.Online.Count)).Take(MaxChecked)
			.Union(search.Invitations.Keys).Union(Acquaintances.Friends(search.Player));

	/// <summary>Invites a player once per connection.</summary>
	void Invite(Search search, Session session)
	{
		var player = session.PlayerId;
		var isFriend = IsFriend(search, player);
		if (!session.HasLoadedProfile || session.IsUnresponsive
			|| search.Invitations.TryGetValue(player, out var before) && (before.Session == session || before.Until == 0)
			|| !isFriend && search.Invitations.Count >= MaxInvited || !CanInvite(search, player)
			|| !invitationLimiter.TryAcquire((isFriend ? search.Player : 0, player)))
			return;

		if (isFriend)
			Acquaintances.ForgetRefusals(inviter: player, invited: search.Player);
		search.Invitations[player] = new(session, AnswerDeadline(search, player));
		if (InvitationsTo(player).First() == search)
			ShowInvitation(player);
	}

	/// <summary>Whether the player who is searching for an opponent may invite this other player.</summary>
	bool CanInvite(Search search, uint player) => Accepts(search, player)
		&& !Acquaintances.HasDeclined(search.Player, player, search.WantedOpponent != null)
		&& (IsFriend(search, player)
		|| !world.Matches.InCareer.Contains(player) && Tutorial.HasFinishedTutorialMatch(world.Players[player]));

	long AnswerDeadline(Search search, uint player) =>
		(IsFriend(search, player) && !search.WantsQuickMatch ? world.ActiveMilliseconds : search.Start)
		+ 1000 * AnswerSeconds(search, player);

	/// <summary>Returns how many seconds a matchmaking search waits for an invited player's answer.</summary>
	int AnswerSeconds(Search search, uint player)
	{
		var seconds = search.WantsQuickMatch ? AreFewPlayersOnline ? 0 : StrangerAnswerSeconds
			: world.Matches.InCareer.Contains(player) ? CareerWait
			: IsFriend(search, player) ? MatchRule.FriendTimeout : StrangerAnswerSeconds;
		// Always give a friend time to answer if the player wants to play against them in particular, for example after "Invite again".
		var isWantedFriend = search.WantedOpponent == player && Acquaintances.AreFriends(search.Player, player);
		return isWantedFriend || IgnoredMilliseconds(player) < 2000 * seconds ? seconds : 0;
	}

	/// <summary>Returns the matchmaking searches of all players who have invited this player to a match. Friends come first.</summary>
	IEnumerable<Search> InvitationsTo(uint player) => searches.Values.Reverse()
		.Where(search => search.Invitations.GetValueOrDefault(player) is { Session: not null, Until: > 0 } && world.Matches.IsFree(player))
		.OrderByDescending(search => Acquaintances.AreFriends(player, search.Player));

	public bool IsInvited(uint player) => InvitationsTo(player).Any();

	/// <summary>Updates the invitation on a player's screen.</summary>
	void ShowInvitation(uint player)
	{
		var search = InvitationsTo(player).FirstOrDefault();
		ignored[player] = (IgnoredMilliseconds(player), search == null ? null : world.ActiveMilliseconds);
		world.Send(player, search == null ? new CancelChallengeMsg() : new ChallengeMsg
		{
			Room = world.Players[search.Player].Nickname,
			ChallengeType = search.AwaitedOpponent == player ? ChallengeType.ChallengeNone : ChallengeType.ChallengeNormal,
		});
	}

	/// <summary>Shows the searching player which opponent they are waiting for, such as a friend who has received an invitation.</summary>
	void ShowExpected(Search search, List<uint> expected)
	{
		(uint Opponent, OpponentStatus Status)? shown = null;
		// Prefer an opponent who is still in a match, because the wait for them has no countdown. Otherwise, keep showing the same opponent
		// while they could still come. If another one took their place, the client would say that they aren't coming.
		var current = search.Shown?.Opponent;
		if (expected.OrderByDescending(player => (world.Matches.Of(player) != null, player == current)).ToList() is [var first, ..])
			if (world.Matches.InCareer.Contains(first))
				shown = (first, OpponentStatus.InCareer);
			else if (first == current
				|| (AreFewPlayersOnline || search.AwaitedOpponent == first) && (expected.Count == 1 || world.Matches.Of(first) != null))
				shown = (first, world.Matches.Of(first) != null ? OpponentStatus.InMatch
					: IsFriend(search, first) || StrangerAnswerSeconds >= MatchRule.FriendTimeout ? OpponentStatus.InvitedAsFriend
					: OpponentStatus.InvitedAsStranger);
		if (shown == search.Shown)
			return;

		var (opponent, status) = shown ?? (search.Shown!.Value.Opponent, OpponentStatus.NotComing);
		search.Shown = shown;
		var card = world.Profiles.Message(world.Players[opponent], Matches.OpponentMask);
		// While a player is searching, the client reads the opponent's status from these fields instead of the connection state.
		(card.IsOnline, card.PingLevel) = status switch
		{
			OpponentStatus.InCareer => (false, E_PING_LEVEL.Epl0),
			OpponentStatus.InMatch => (true, E_PING_LEVEL.Epl0),
			OpponentStatus.InvitedAsFriend => (true, E_PING_LEVEL.Epl5),
			OpponentStatus.InvitedAsStranger => (true, E_PING_LEVEL.Epl1),
			_ => (false, E_PING_LEVEL.Epl5),
		};
		world.Send(search.Player, new PushPlayerDataMsg { Data = card, PushMask = Matches.OpponentMask });
	}

	/// <summary>Ends a player's matchmaking search and removes its invitations from other players' screens.</summary>
	public bool Stop(uint player)
	{
		ForgetIgnoredInvitations(player);
		if (!searches.TryGetValue(player, out var search))
			return false;

		search.NextUpdate?.Cancel();
		var viewers = search.Invitations.Keys.Where(invited => InvitationsTo(invited).FirstOrDefault() == search).ToList();
		searches.Remove(player);
		viewers.ForEach(ShowInvitation);
		return true;
	}

	/// <summary>
	/// Cancels the player's matchmaking search. If they aren't searching, declines an invitation to a match and returns false.
	/// </summary>
	/// <param name="inviter">Nickname of the player whose invitation is declined; empty for the invitation on the screen</param>
	public bool Cancel(uint player, string inviter)
	{
		if (Stop(player))
			return true;

		var declined = inviter.Length > 0 ? world.Names.Owner(inviter) : InvitationsTo(player).FirstOrDefault()?.Player ?? 0;
		var isInvited = searches.TryGetValue(declined, out var search) && search.Invitations.ContainsKey(player);
		// Count the refusal even if the inviter has just cancelled their search. Otherwise, players could pester others with invitations by
		// starting and cancelling searches.
		if (isInvited || Acquaintances.HaveMet(player, declined))
			Acquaintances.Decline(declined, player);
		if (isInvited)
		{
			search!.Invitations[player] = default;
			ShowInvitation(player);
		}
		return false;
	}

	/// <summary>
	/// Resets how long a player has ignored invitations to matches. Call this when they start, search for or decline a match. Matchmaking
	/// doesn't wait for players who have ignored invitations for too long.
	/// </summary>
	public void ForgetIgnoredInvitations(uint player) => ignored.Remove(player);

	/// <summary>Records that a player hasn't answered a rematch request.</summary>
	/// <param name="seconds">How long the request was open</param>
	public void NoteIgnoredInvitation(uint player, int seconds)
	{
		var (earlierMilliseconds, currentSince) = ignored.GetValueOrDefault(player);
		ignored[player] = (earlierMilliseconds + 1000 * seconds, currentSince);
	}

	/// <summary>
	/// Lets matchmaking wait again for a player who has been away. This includes searches that have already stopped waiting.
	/// </summary>
	public void NoteReturn(uint player)
	{
		ignored[player] = (0, IsInvited(player) ? world.ActiveMilliseconds : null);
		foreach (var search in InvitationsTo(player).Where(search => !CanStillJoin(search, player)))
			search.Invitations[player] = search.Invitations[player] with { Until = AnswerDeadline(search, player) };
	}

	long IgnoredMilliseconds(uint player) =>
		ignored.GetValueOrDefault(player) is var (earlierMilliseconds, currentSince)
			? earlierMilliseconds + (world.ActiveMilliseconds - currentSince ?? 0)
			: 0;

	/// <summary>Whether a past opponent could accept a rematch now.</summary>
	public bool CanAcceptRematch(uint player, uint opponent) =>
		Acquaintances.HaveMet(player, opponent) && world.Matches.IsFree(opponent) && world.Matches.CanAcceptInvitation(opponent)
		&& IgnoredMilliseconds(opponent) < 2000 * MatchRule.FriendTimeout && !Acquaintances.HasDeclined(player, opponent, isPersonal: true);

	// 3. Starting the match

	/// <summary>Starts the match of two searching players.</summary>
	void StartMatch(Search one, Search other)
	{
		var counts = world.Matches.CountTowardsDailyLimit(one.Player, other.Player);
		// If many players are online, strangers often meet again by pressing the large button on the result screen. That doesn't make them
		// friends.
		var isRematch = AreFewPlayersOnline && searches.Values.First(search => search == one || search == other).WantedOpponent != null;
		var stadium = one.Stadium.Id < other.Stadium.Id ? one.Stadium : other.Stadium;
		foreach (var search in new[] { one, other })
		{
			Stop(search.Player);
			if (world.Online[search.Player].Stadium != stadium.Id)
				world.Send(search.Player, new HandleStadiumsMsg { StadiumId = stadium.Id });
		}
		world.Matches.Begin(MatchTerms.At(stadium) with { CountsForLevel = counts, IsRematch = isRematch },
			Side(one, stadium, counts), Side(other, stadium, counts));
	}

	Side Side(Search search, StadiumItem stadium, bool counts = true) =>
		new(world, world.Profiles.Message(world.Players[search.Player], Matches.OpponentMask),
			hasStake: counts && world.Matches.CanStake(world.Players[search.Player], stadium));
}
