using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>
/// Starts friendly matches, which begin with a challenge in the chat or with a rematch request. If no player accepts a challenge, a robot
/// usually does.
/// </summary>
sealed class Invites
{
	const string Section = "PlayerInviteFightInfo";
	const int MaxTextLength = 40, ShownChallenges = 10;

	/// <summary>
	/// The time limit for the author of a challenge to confirm the opponent who has accepted it, in seconds. Must be longer than the
	/// countdown on the author's screen, which takes 21 seconds.
	/// </summary>
	const int ConfirmTime = 30;

	/// <summary>
	/// How long the author of an accepted challenge has to return to the hub, in seconds. They can only confirm the opponent in the hub.
	/// </summary>
	const int HubReturnTime = 90;

	/// <summary>How long a robot waits before it tries again to accept a challenge, in seconds.</summary>
	const int RobotRetry = 10;

	readonly World world;
	readonly int maxInvites, maxVideos, refillTime, openSeconds, extraDelayForPlayers;
	readonly double[] robotDelay;
	readonly Dictionary<string, Invite> invites = [];

	/// <summary>Limits how often a player can ask for a rematch.</summary>
	readonly RateLimiter<uint> rematchLimiter;
	int lastNumber;

	sealed class Invite(InviteFightMsg message, uint club)
	{
		public InviteFightMsg Message => message;

		/// <summary>The club in whose chat the challenge to a friendly match was posted, or 0 for the world chat.</summary>
		public uint Club => club;

		/// <summary>Whether this is a rematch request whose match hasn't started. Only the two players can see it in the chat.</summary>
		public bool IsRematch { get; set; }

		public InviteFightPhase Phase
		{
			get => message.InviteFightGameState.FightPhase;
			set => message.InviteFightGameState.FightPhase = value;
		}

		public bool IsOver => Phase is InviteFightPhase.NormalExit or InviteFightPhase.AbnormalExit or InviteFightPhase.InviterGiveUp;

		/// <summary>When the challenge was posted, as <see cref="World.ActiveMilliseconds"/>.</summary>
		public long PostedAt { get; init; }

		public Scheduler.Timer? PendingAction { get; set; }

		public PlayerData? Robot { get; set; }

		/// <summary>
		/// The players who have accepted this challenge to a friendly match, but whose match never started. They can't accept it again.
		/// </summary>
		public HashSet<uint> WithdrawnResponders { get; } = [];
	}

	public Invites(World world)
	{
		this.world = world;
		rematchLimiter = new(world, new(Burst: 2, Interval: 30));
		maxInvites = world.Settings.Int(Section, "inviteFightTotalTimes");
		maxVideos = world.Settings.Int(Section, "adsInviteFightTotalTimes");
		refillTime = world.Settings.Int(Section, "timeToRefresh");
		openSeconds = world.Settings.Int("InviteFightMsg", "seconds");
		robotDelay = world.Settings.Numbers("robot", "answers_invite");
		extraDelayForPlayers = world.Settings.Int("robot", "leaves_invite");
	}

	void Refill(Player player)
	{
		if (world.RemainingWait(player.InvitesFullAt, refillTime) > 0)
			return;

		(player.UsedInvites, player.InviteVideos, player.InvitesFullAt) = (0, 0, 0);
	}

	public int InvitesLeft(Player player)
	{
		Refill(player);
		return maxInvites - player.UsedInvites;
	}

	/// <summary>
	/// Returns how many more challenges to friendly matches a player can post in the world chat, and how long until this number is reset.
	/// </summary>
	public PlayerInviteFightInfo Allowance(Player player) => new()
	{
		RemainTimes = InvitesLeft(player),
		TimeToRefresh = Math.Max(1, world.RemainingWait(player.InvitesFullAt, refillTime)),
		AdsRemainTime = maxVideos - player.InviteVideos,
		InviteFightTotalTimes = maxInvites,
		AdsInviteFightTotalTimes = maxVideos,
	};

	public void SendAllowance(Session session)
	{
		world.Profiles.Push(session, PLAYER_DATA.PpInviteFightTimes);
		session.Send(Allowance(session.Player));
	}

	/// <summary>Lets a player post one more challenge to a friendly match after watching a video.</summary>
	public int AddForVideo(Session session)
	{
		var player = session.Player;
		Refill(player);
		if (player.UsedInvites > 0 && player.InviteVideos < maxVideos && session.TryUseVideo())
		{
			player.UsedInvites--;
			player.InviteVideos++;
		}
		SendAllowance(session);
		return maxVideos - player.InviteVideos;
	}

	/// <summary>Returns the latest challenges to friendly matches in a chat channel, the oldest first.</summary>
	public IEnumerable<InviteFightMsg> LatestChallenges(uint club) =>
		invites.Values.Where(i => i.Club == club && !i.IsRematch)
			.OrderByDescending(i => i.Message.SendTime).Take(ShownChallenges).Select(i => i.Message).Reverse();

	/// <summary>Sends the current state of a challenge to everyone who can see it in the chat.</summary>
	void Send(Invite invite)
	{
		var club = invite.IsRematch ? null : world.Clubs.Find(invite.Club);
		if (club != null)
			world.Clubs.SendToMembers(club, invite.Message);
		if (invite.Club == 0 && !invite.IsRematch)
			world.SendToAll(invite.Message);
		else
			foreach (var id in new[] { invite.Message.InviterId, invite.Message.ResponseUserId })
				if (Clubs.Job(club, id) == ClubJobPos.NoJobPos)
					world.Send(id, invite.Message);
	}

	/// <summary>When a player leaves a club, ends the challenges that they have posted or accepted in the club chat.</summary>
	public void EndClubChallenges(uint player)
	{
		foreach (var invite in invites.Values)
			if (invite.Club != 0 && IsInvolved(invite))
				End(invite, InviteFightError.TimeOut);

		bool IsInvolved(Invite invite) => invite.Phase switch
		{
			InviteFightPhase.Invite => invite.Message.InviterId == player,
			InviteFightPhase.WaitInviterConfirm => invite.Message.InviterId == player || invite.Message.ResponseUserId == player,
			_ => false,
		};
	}

	public void Post(Session session, InviteFightMsg request)
	{
		var player = session.Player;
		if (request.RoundCount is not (1 or 3 or 5))
			return;
		if (request.ResponseUserId != 0)
		{
			RequestRematch(player, request);
			return;
		}
		var club = world.Clubs.Of(player);
		// If a friend's challenge is already open in this chat, accept it instead of posting another one.
		var channel = request.IsClubFight ? club?.Id : 0;
		if (invites.Values.LastOrDefault(IsFromFriend) is { } friendsChallenge)
		{
			Accept(session, friendsChallenge.Message.MessageId);
			return;
		}
		if (channel is not { } clubId || !request.IsClubFight && InvitesLeft(player) <= 0 || !world.ChatRules.TryAcquireForAddress(session, clubId)
			|| !EndPrevious(player))
			return;

		if (!request.IsClubFight)
		{
			player.InvitesFullAt = player.UsedInvites == 0 ? world.Now + refillTime : player.InvitesFullAt;
			player.UsedInvites++;
		}
		var invite = CreateInvite(player, request);
		Send(invite);
		SendAllowance(session);

		ScheduleRobot(invite);
		ScheduleEnd(invite, openSeconds);
		RemoveOld();

		bool IsFromFriend(Invite challenge) =>
			challenge is { Phase: InviteFightPhase.Invite, IsRematch: false } && challenge.Club == channel
				&& !challenge.WithdrawnResponders.Contains(player.Id)
			&& world.Matches.IsFree(challenge.Message.InviterId)
			&& world.Matches.Acquaintances.AreFriends(player.Id, challenge.Message.InviterId);
	}

	void ScheduleRobot(Invite invite)
	{
		var delay = robotDelay[0] + world.Random.NextDouble() * (robotDelay[1] - robotDelay[0]);
		if (CouldAnyoneAccept(invite, world.Matches.IsFree))
			delay += extraDelayForPlayers;
		invite.PendingAction = world.Scheduler.After(delay, () => AcceptByRobot(invite));
	}

	/// <summary>Whether at least one of the players who could accept the challenge meets the given condition.</summary>
	bool CouldAnyoneAccept(Invite invite, Func<uint, bool> condition)
	{
		var players = invite.Club == 0 ? world.Online.Keys : world.Clubs.Find(invite.Club)?.Members.Select(static member => member.Player) ?? [];
		return players.Any(player => player != invite.Message.InviterId && !invite.WithdrawnResponders.Contains(player)
			&& world.Matches.CanAcceptInvitation(player)
			&& condition(player));
	}

	/// <summary>
	/// Ends a player's open challenge to a friendly match, so that they can post another one. Returns false if an opponent has already
	/// accepted the challenge.
	/// </summary>
	bool EndPrevious(Player player)
	{
		var last = invites.Values.FirstOrDefault(i => i.Message.InviterId == player.Id && !i.IsOver);
		if (last is { Phase: not InviteFightPhase.Invite })
			return false;

		if (last != null)
			End(last, InviteFightError.TimeOut);
		return true;
	}

	Invite CreateInvite(Player player, InviteFightMsg request)
	{
		var club = world.Clubs.Of(player);
		var id = (++lastNumber).ToString(CultureInfo.InvariantCulture) + "-" + world.Now.ToString(CultureInfo.InvariantCulture);
		return invites[id] = new(new()
		{
			MessageId = id,
			InviterId = player.Id,
			InviterName = player.Nickname,
			InviterHeadIcon = player.HeadIcon,
			InviterLeagueLv = (uint)player.League.Level,
			InviterClubName = club?.Name ?? "",
			InviterNation = player.Nation,
			Appearances = world.Outfits.Appearance(player),
			SendTime = world.Now,
			Sucess = true,
			InviteFightGameState = new(),
			IsClubFight = request.IsClubFight && club != null,
			Declaration = TextFilter.Clean(request.Declaration, MaxTextLength),
			RoundCount = request.RoundCount,
			WindIsHave = request.WindIsHave,
			SkilIsHave = request.SkilIsHave,
		}, request.IsClubFight && club != null ? club.Id : 0) { PostedAt = world.ActiveMilliseconds };
	}

	/// <summary>How long ago the challenge was posted, in seconds. Doesn't depend on the system clock, which may be changed.</summary>
	double AgeOf(Invite invite) => (world.ActiveMilliseconds - invite.PostedAt) / 1000.0;

	void ScheduleEnd(Invite invite, int seconds) => world.Scheduler.After(seconds, () =>
	{
		if (invite.Phase != InviteFightPhase.Invite)
			return;

		if (invite.IsRematch)
			world.Matchmaker.NoteIgnoredInvitation(invite.Message.ResponseUserId, seconds);
		End(invite, InviteFightError.TimeOut);
	});

	/// <summary>
	/// Starts the rematch for which the player's last opponent has asked. Returns false if there is no such request or the opponent is
	/// busy.
	/// </summary>
	public bool AcceptRematch(Player player, uint other)
	{
		var opponentsRequest = invites.Values.FirstOrDefault(i => i.IsRematch && i.Phase == InviteFightPhase.Invite
			&& (i.Message.InviterId, i.Message.ResponseUserId) == (other, player.Id));
		if (opponentsRequest == null || !world.Matches.IsFree(other))
			return false;

		StartMatch(opponentsRequest, player);
		return true;
	}

	/// <summary>Asks the player's last opponent for a rematch.</summary>
	void RequestRematch(Player player, InviteFightMsg request)
	{
		const double RobotDelay = 1.5;

		var other = request.ResponseUserId;
		if (!world.Matches.IsFree(player.Id) || AcceptRematch(player, other))
			return;
		var robot = world.Robots.Find(other);
		if (robot == null && !(world.Matchmaker.CanAcceptRematch(player.Id, other) && rematchLimiter.TryAcquire(player.Id)))
		{
			world.Online[player.Id].Send(new InviteFightMsg
			{
				InviterId = player.Id,
				ResponseUserId = other,
				InviteFightGameState = new() { FightPhase = InviteFightPhase.AbnormalExit },
				Error = InviteFightError.ResponerDisconnect,
			});
			return;
		}
		if (!EndPrevious(player))
			return;

		var invite = CreateInvite(player, request);
		invite.IsRematch = true;
		invite.Message.ResponseUserId = other;
		if (robot != null)
			invite.PendingAction = world.Scheduler.After(RobotDelay, () =>
			{
				if (invite.Phase != InviteFightPhase.Invite || !world.Matches.IsFree(player.Id))
					return;
				invite.Robot = world.Robots.CreateOpponent(player, world.Catalogues.Stadiums[player.Stadium], robot);
				StartMatch(invite, robot);
			});
		if (world.Matchmaker.IsWaitingFor(other, player.Id))
			StartMatch(invite, world.Players[other]);
		else
		{
			Send(invite);
			ScheduleEnd(invite, MatchRule.FriendTimeout);
		}
		RemoveOld();
	}

	/// <summary>Ends a player's challenges and rematch requests when the player starts another match.</summary>
	public void EndOpenInvites(uint player)
	{
		foreach (var invite in invites.Values)
			if (invite.Phase == InviteFightPhase.Invite && (invite.Message.InviterId == player || invite.Message.ResponseUserId == player)
				|| invite.Phase == InviteFightPhase.WaitInviterConfirm && invite.Message.InviterId == player)
				End(invite, invite.Message.InviterId == player ? InviteFightError.InviterIsMatching : InviteFightError.ResponerDisconnect);
	}

	/// <summary>Removes old challenges from the chat history.</summary>
	void RemoveOld()
	{
		foreach (var old in invites.Where(i => i.Value.IsOver).OrderByDescending(i => i.Value.Message.SendTime).Skip(2 * ShownChallenges).ToArray())
			invites.Remove(old.Key);
	}

	void AcceptByRobot(Invite invite)
	{
		if (invite.Phase != InviteFightPhase.Invite || world.Players.Find(invite.Message.InviterId) is not { } inviter)
			return;
		if (!world.Matches.IsFree(inviter.Id))
		{
			End(invite, world.Online.ContainsKey(inviter.Id) ? InviteFightError.InviterIsMatching : InviteFightError.InviterDisconnect);
			return;
		}

		// Give friends and past opponents some time to accept the challenge before a robot does.
		var isNew = AgeOf(invite) < MatchRule.FriendTimeout;
		if (CouldAnyoneAccept(invite, other => isNew && world.Matches.Acquaintances.HaveMet(inviter.Id, other)
			|| world.Matches.Of(other) is { IsPaused: false } && world.Matches.Acquaintances.AreFriends(inviter.Id, other)))
		{
			invite.PendingAction = world.Scheduler.After(RobotRetry, () => AcceptByRobot(invite));
			return;
		}

		var member = world.Clubs.Find(invite.Club) is { } club ? world.ClubRobots.PickChallenger(club) : null;
		if (invite.Club != 0 && member == null)
			return;

		invite.Robot = world.Robots.CreateOpponent(inviter, world.Catalogues.Stadiums[inviter.Stadium], member);
		Accept(invite, world.Robots.Find(invite.Robot.Id)!);
	}

	/// <summary>Accepts another player's rematch request or challenge to a friendly match.</summary>
	public void Accept(Session session, string id)
	{
		if (!invites.TryGetValue(id, out var invite) || invite.Message.InviterId == session.PlayerId)
			return;
		if (invite.IsRematch && invite.Message.ResponseUserId != session.PlayerId)
			return;
		var acquaintances = world.Matches.Acquaintances;
		// Don't let players who often leave matches accept a stranger's challenge. The stranger can only post a limited number of
		// challenges, and would waste one of them.
		if (invite.WithdrawnResponders.Contains(session.PlayerId)
			|| acquaintances.IsLeaver(session.PlayerId) && !acquaintances.AreFriends(session.PlayerId, invite.Message.InviterId))
			session.Send(ClosedMessageFor(invite, session.Player));
		else if (invite.Phase != InviteFightPhase.Invite || !world.Matches.IsFree(session.PlayerId)
			|| !invite.IsRematch && invite.Club != 0 && world.Clubs.Of(session.Player)?.Id != invite.Club)
			session.Send(invite.Message);
		else if (!world.Matches.IsFree(invite.Message.InviterId))
			End(invite, world.Online.ContainsKey(invite.Message.InviterId) ? InviteFightError.InviterIsMatching : InviteFightError.InviterDisconnect);
		else if (!invite.IsRematch || !AcceptRematch(session.Player, invite.Message.InviterId))
			Accept(invite, session.Player);
	}

	void StartMatch(Invite invite, Player responder)
	{
		SetOpponent(invite, responder);
		StartMatch(invite);
	}

	void SetOpponent(Invite invite, Player responder)
	{
		var message = invite.Message;
		invite.PendingAction?.Cancel();
		message.ResponseUserId = responder.Id;
		message.ResponerName = responder.Nickname;
		message.ResponerHeadIcon = responder.HeadIcon;
		message.ResponerFans = (uint)responder.Fans;
		message.ResponerNation = responder.Nation;
		message.ResponerClubName = world.Clubs.Of(responder)?.Name ?? "";
		message.ChallengeAppearances = world.Outfits.Appearance(responder);
	}

	void Accept(Invite invite, Player responder)
	{
		SetOpponent(invite, responder);
		var message = invite.Message;
		// If the author of the challenge is already searching for an opponent, start the match without asking them for confirmation.
		if (invite.Robot == null && world.Matchmaker.Accepts(message.InviterId, responder.Id))
		{
			StartMatch(invite);
			return;
		}
		invite.Phase = InviteFightPhase.WaitInviterConfirm;

		// Only send this message to the two players of the friendly match, because it opens a confirmation window.
		var confirmationRequest = new InviteFightMsg(message) { InviterHeadIcon = responder.HeadIcon };
		world.Send(responder.Id, confirmationRequest);
		After(HubReturnTime, () => Reopen(invite));
		world.Online[message.InviterId].WhenInHub(() =>
		{
			// In the meantime, another opponent may have taken the challenger's place.
			if (invite.Phase != InviteFightPhase.WaitInviterConfirm || message.ResponseUserId != responder.Id)
				return;

			world.Online[message.InviterId].Send(confirmationRequest);
			After(ConfirmTime, () => End(invite, InviteFightError.TimeOut));
		});

		void After(int seconds, Action action)
		{
			invite.PendingAction?.Cancel();
			invite.PendingAction = world.Scheduler.After(seconds, action);
		}
	}

	/// <summary>Lets other players accept a challenge again, because the match with the first opponent didn't start.</summary>
	void Reopen(Invite invite)
	{
		var message = invite.Message;
		if (invite.IsRematch || invite.Robot != null || world.Players.Find(message.ResponseUserId) is not { } withdrawnResponder
			|| AgeOf(invite) >= openSeconds || !world.Matches.IsFree(message.InviterId))
		{
			End(invite, InviteFightError.TimeOut);
			return;
		}

		invite.WithdrawnResponders.Add(withdrawnResponder.Id);
		message.ResponseUserId = message.ResponerFans = 0;
		message.ResponerName = message.ResponerHeadIcon = message.ResponerNation = message.ResponerClubName = "";
		message.ChallengeAppearances = null;
		invite.Phase = InviteFightPhase.Invite;
		invite.PendingAction?.Cancel();
		ScheduleRobot(invite);
		Send(invite);
		world.Send(withdrawnResponder.Id, ClosedMessageFor(invite, withdrawnResponder));
	}

	/// <summary>
	/// Returns a closed copy of a challenge, for a player who isn't allowed to accept it. The challenge itself stays open for other
	/// players.
	/// </summary>
	static InviteFightMsg ClosedMessageFor(Invite invite, Player withdrawn) => new(invite.Message)
	{
		ResponseUserId = withdrawn.Id,
		ResponerName = withdrawn.Nickname,
		InviteFightGameState = new() { FightPhase = InviteFightPhase.AbnormalExit },
		Error = InviteFightError.TimeOut,
	};

	/// <summary>Starts or cancels a friendly match, as one of its two players has chosen.</summary>
	public void Confirm(Session session, string id, bool agrees)
	{
		if (!invites.TryGetValue(id, out var invite))
			return;

		if (invite.Message.InviterId == session.PlayerId)
			ConfirmAsAuthor(invite, agrees);
		else if (invite.Message.ResponseUserId == session.PlayerId && !agrees)
			CancelAsOpponent(invite);
	}

	/// <summary>Declines a rematch request, or withdraws from a challenge that the opponent has already accepted.</summary>
	void CancelAsOpponent(Invite invite)
	{
		if (invite.Phase == InviteFightPhase.WaitInviterConfirm)
			Reopen(invite);
		else if (invite is { IsRematch: true, Phase: InviteFightPhase.Invite })
		{
			var opponent = invite.Message.ResponseUserId;
			world.Matches.Acquaintances.Decline(invite.Message.InviterId, opponent);
			world.Matchmaker.ForgetIgnoredInvitations(opponent);
			End(invite, InviteFightError.ResponerDisconnect);
		}
	}

	/// <summary>
	/// Starts the match against the opponent who has accepted the challenge. If the author doesn't agree, ends the challenge instead.
	/// </summary>
	void ConfirmAsAuthor(Invite invite, bool agrees)
	{
		if (!agrees && invite.Phase is InviteFightPhase.Invite or InviteFightPhase.WaitInviterConfirm)
		{
			End(invite, InviteFightError.GiveUp);
			return;
		}
		if (invite.Phase != InviteFightPhase.WaitInviterConfirm)
			return;

		invite.PendingAction?.Cancel();
		if (!world.Matches.IsFree(invite.Message.InviterId))
			End(invite, InviteFightError.InviterIsMatching);
		else if (invite.Robot == null && !world.Matches.IsFree(invite.Message.ResponseUserId))
			Reopen(invite);
		else
			StartMatch(invite);
	}

	void End(Invite invite, InviteFightError error, InviteFightPhase phase = InviteFightPhase.AbnormalExit)
	{
		if (invite.IsOver)
			return;

		invite.PendingAction?.Cancel();
		invite.Phase = phase;
		invite.Message.Error = error;
		Send(invite);
	}

	void StartMatch(Invite invite)
	{
		invite.Phase = InviteFightPhase.Fighting;
		invite.IsRematch = false;
		Send(invite);

		var inviter = world.Players[invite.Message.InviterId];
		var responder = invite.Robot == null ? world.Players[invite.Message.ResponseUserId] : null;
		var stadium = world.Catalogues.Stadiums[Math.Min(inviter.Stadium, responder?.Stadium ?? inviter.Stadium)];
		var terms = new MatchTerms(stadium, invite.Message.RoundCount, invite.Message.WindIsHave, invite.Message.SkilIsHave, IsFriendly: true);

		foreach (var player in new[] { inviter, responder }.OfType<Player>())
		{
			world.Matchmaker.Stop(player.Id);
			world.Online[player.Id].LeaveHub();
		}
		var inviterSide = new Side(world, world.Profiles.Message(inviter, Matches.OpponentMask), hasStake: false);
		var responderSide = new Side(world, invite.Robot ?? world.Profiles.Message(responder!, Matches.OpponentMask), hasStake: false);
		world.Matches.Begin(terms, inviterSide, responderSide).WhenOver = (match, winner) =>
		{
			if (match.HasNoWinner)
				End(invite, InviteFightError.Normal);
			else
				OnMatchOver(invite, inviterSide, responderSide, winner);
		};
	}

	void OnMatchOver(Invite invite, Side inviter, Side responder, Side? winner)
	{
		var state = invite.Message.InviteFightGameState;
		(state.InviterScore, state.ResponserScore) = ((uint)inviter.Goals, (uint)responder.Goals);
		if (winner == null)
		{
			var (absentSide, error) = inviter.HasLeft
				? (inviter, InviteFightError.InviterDisconnect)
				: (responder, InviteFightError.ResponerDisconnect);
			End(invite, error, absentSide.HasGivenUp ? InviteFightPhase.InviterGiveUp : InviteFightPhase.AbnormalExit);
			return;
		}

		invite.Phase = InviteFightPhase.NormalExit;
		Send(invite);
		foreach (var side in new[] { inviter, responder }.Where(s => !s.IsRobot))
		{
			var player = world.Players[side.Id];
			world.Tasks.Count(player, invite.Club == 0 ? TaskType.WorldFriendMath : TaskType.ClubFriendMath);
			if (side == winner)
				world.Tasks.Count(player, TaskType.WinFriendMath);
		}
	}
}
