using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>
/// Invitations to friendly matches, posted in the world's or a club's chat. Each step sends the whole message again,
/// and each copy replaces the last one everywhere. If nobody comes, a robot does.
/// </summary>
sealed class Invites
{
	const string Topic = "PlayerInviteFightInfo";
	const int LongestText = 40, Shown = 10;

	/// <summary>Seconds for the inviter to agree; the game shows its question for 11.</summary>
	const int Answer = 15;

	readonly World world;
	readonly int most, mostVideos, refresh, lifetime, peopleFirst;
	readonly double[] robotAfter;
	readonly Dictionary<string, Invite> invites = [];
	int lastNumber;

	sealed class Invite(InviteFightMsg message, uint club)
	{
		public InviteFightMsg Message => message;

		/// <summary>0 for the world's chat.</summary>
		public uint Club => club;

		public InviteFightPhase Phase
		{
			get => message.InviteFightGameState.FightPhase;
			set => message.InviteFightGameState.FightPhase = value;
		}

		public bool IsOver => Phase is InviteFightPhase.NormalExit or InviteFightPhase.AbnormalExit;

		public Agenda.Alarm? Alarm { get; set; }

		public PlayerData? Robot { get; set; }
	}

	public Invites(World world)
	{
		this.world = world;
		most = world.Settings.Int(Topic, "inviteFightTotalTimes");
		mostVideos = world.Settings.Int(Topic, "adsInviteFightTotalTimes");
		refresh = world.Settings.Int(Topic, "timeToRefresh");
		lifetime = world.Settings.Int("InviteFightMsg", "seconds");
		robotAfter = world.Settings.Numbers("robot", "answers_invite");
		peopleFirst = world.Settings.Int("robot", "leaves_invite");
	}

	void Refill(Player player)
	{
		if (world.Left(player.InvitesFullAt, refresh) > 0)
			return;

		(player.Invites, player.InviteVideos, player.InvitesFullAt) = (0, 0, 0);
	}

	public int Left(Player player)
	{
		Refill(player);
		return most - player.Invites;
	}

	/// <summary>The time is never 0, or the game would ask at once again.</summary>
	public PlayerInviteFightInfo Allowance(Player player) => new()
	{
		RemainTimes = Left(player),
		TimeToRefresh = Math.Max(1, world.Left(player.InvitesFullAt, refresh)),
		AdsRemainTime = mostVideos - player.InviteVideos,
		InviteFightTotalTimes = most,
		AdsInviteFightTotalTimes = mostVideos,
	};

	void TellAllowance(Session session)
	{
		world.Profiles.Push(session, PLAYER_DATA.PpInviteFightTimes);
		session.Send(Allowance(session.Player));
	}

	/// <summary>One more invitation for a video.</summary>
	/// <returns>Videos that are left.</returns>
	public int AddForVideo(Session session)
	{
		var player = session.Player;
		Refill(player);
		if (player.Invites > 0 && player.InviteVideos < mostVideos && session.HasWatched())
		{
			player.Invites--;
			player.InviteVideos++;
			TellAllowance(session);
		}
		return mostVideos - player.InviteVideos;
	}

	/// <summary>The newest ones of a channel.</summary>
	public IEnumerable<InviteFightMsg> Open(uint club) =>
		invites.Values.Where(i => i.Club == club).OrderByDescending(i => i.Message.SendTime).Take(Shown).Select(i => i.Message).Reverse();

	bool IsFree(uint player) => world.Online.ContainsKey(player) && world.Matches.Of(player) == null;

	/// <summary>To everyone who sees the channel, and to the two whom it is about.</summary>
	void Tell(Invite invite)
	{
		if (invite.Club == 0)
		{
			world.TellEveryone(invite.Message);
			return;
		}
		var club = world.Clubs.Find(invite.Club);
		if (club != null)
			world.Clubs.Tell(club, invite.Message);
		foreach (var id in new[] { invite.Message.InviterId, invite.Message.ResponseUserId })
			if (Clubs.Job(club, id) == ClubJobPos.NoJobPos && world.Online.TryGetValue(id, out var session))
				session.Send(invite.Message);
	}

	/// <summary>He is about to leave his club: nobody there can take him up any more, nor play against him.</summary>
	public void Withdraw(uint player)
	{
		foreach (var invite in invites.Values)
			if (invite.Club != 0 && (invite.Phase is InviteFightPhase.Invite or InviteFightPhase.WaitInviterConfirm && invite.Message.InviterId == player
				|| invite.Phase == InviteFightPhase.WaitInviterConfirm && invite.Message.ResponseUserId == player))
				End(invite, InviteFightError.TimeOut);
	}

	public void Post(Session session, InviteFightMsg wish)
	{
		var player = session.Player;
		if (Crossed(player, wish) is { } theirs)
		{
			Join(theirs, player);
			Fight(theirs);
			return;
		}
		var club = world.Clubs.Of(player);
		var last = invites.Values.FirstOrDefault(i => i.Message.InviterId == player.Id && !i.IsOver);
		if (wish.RoundCount is not (1 or 3 or 5) || wish.IsClubFight && club == null || !wish.IsClubFight && Left(player) <= 0
			|| last is { Phase: not InviteFightPhase.Invite })
			return;

		// One at a time: where nobody has come, he may ask elsewhere.
		if (last != null)
			End(last, InviteFightError.TimeOut);
		if (!wish.IsClubFight)
		{
			player.InvitesFullAt = player.Invites == 0 ? world.Now + refresh : player.InvitesFullAt;
			player.Invites++;
		}
		var id = (++lastNumber).ToString(CultureInfo.InvariantCulture) + "-" + world.Now.ToString(CultureInfo.InvariantCulture);
		var invite = invites[id] = new(new()
		{
			MessageId = id,
			InviterId = player.Id,
			InviterName = player.Nickname,
			InviterHeadIcon = player.HeadIcon,
			InviterLeagueLv = (uint)player.League.Level,
			InviterClubName = club?.Name ?? "",
			InviterNation = player.Nation,
			Appearances = world.Outfits.Look(player),
			SendTime = world.Now,
			Sucess = true,
			InviteFightGameState = new(),
			IsClubFight = wish.IsClubFight,
			Declaration = Texts.Clean(wish.Declaration, LongestText),
			RoundCount = wish.RoundCount,
			WindIsHave = wish.WindIsHave,
			SkilIsHave = wish.SkilIsHave,
		}, wish.IsClubFight ? club!.Id : 0);
		Tell(invite);
		TellAllowance(session);

		var patience = robotAfter[0] + world.Random.NextDouble() * (robotAfter[1] - robotAfter[0]);
		if (world.Online.Values.Any(other => other.PlayerId != player.Id && IsFree(other.PlayerId) && (invite.Club == 0 || world.Clubs.Of(other.Player)?.Id == invite.Club)))
			patience += peopleFirst;
		invite.Alarm = world.Agenda.In(patience, () => SendRobot(invite));
		world.Agenda.In(lifetime, () =>
		{
			if (invite.Phase == InviteFightPhase.Invite)
				End(invite, InviteFightError.TimeOut);
		});
		Forget();
	}

	/// <summary>
	/// Two have just played and want the same match again. One has asked a moment earlier, and the other could not know it yet.
	/// </summary>
	Invite? Crossed(Player player, InviteFightMsg wish)
	{
		const int Moment = 2;
		var channel = wish.IsClubFight ? world.Clubs.Of(player)?.Id : 0;

		bool HavePlayed(uint other) => invites.Values.Any(i => i.IsOver
			&& (i.Message.InviterId, i.Message.ResponseUserId) is var pair && (pair == (player.Id, other) || pair == (other, player.Id)));

		return invites.Values.FirstOrDefault(i => i.Phase == InviteFightPhase.Invite && world.Now - i.Message.SendTime <= Moment
			&& i.Club == channel && (i.Message.RoundCount, i.Message.WindIsHave, i.Message.SkilIsHave) == (wish.RoundCount, wish.WindIsHave, wish.SkilIsHave)
			&& HavePlayed(i.Message.InviterId) && IsFree(i.Message.InviterId) && IsFree(player.Id));
	}

	/// <summary>Keeps the chat's history short.</summary>
	void Forget()
	{
		foreach (var old in invites.Where(i => i.Value.IsOver).OrderByDescending(i => i.Value.Message.SendTime).Skip(2 * Shown).ToArray())
			invites.Remove(old.Key);
	}

	void SendRobot(Invite invite)
	{
		if (invite.Phase != InviteFightPhase.Invite || world.Players.Find(invite.Message.InviterId) is not { } inviter)
			return;
		if (!IsFree(inviter.Id))
		{
			End(invite, world.Online.ContainsKey(inviter.Id) ? InviteFightError.InviterIsMatching : InviteFightError.InviterDisconnect);
			return;
		}

		var member = world.Clubs.Find(invite.Club) is { } club ? world.ClubRobots.Fighter(club) : null;
		if (invite.Club != 0 && member == null)
			return;

		invite.Robot = world.Robots.Opponent(inviter, world.Catalogues.Stadiums[inviter.Stadium], member);
		TakeUp(invite, world.Robots.Find(invite.Robot.Id)!);
	}

	/// <summary>Somebody takes an invitation up. If it is gone, he gets its present state.</summary>
	public void Request(Session session, string id)
	{
		if (!invites.TryGetValue(id, out var invite) || invite.Message.InviterId == session.PlayerId)
			return;
		if (invite.Phase != InviteFightPhase.Invite || !IsFree(session.PlayerId) || invite.Club != 0 && world.Clubs.Of(session.Player)?.Id != invite.Club)
			session.Send(invite.Message);
		else if (!IsFree(invite.Message.InviterId))
			End(invite, world.Online.ContainsKey(invite.Message.InviterId) ? InviteFightError.InviterIsMatching : InviteFightError.InviterDisconnect);
		else
			TakeUp(invite, session.Player);
	}

	void Join(Invite invite, Player challenger)
	{
		var message = invite.Message;
		invite.Alarm?.Cancel();
		message.ResponseUserId = challenger.Id;
		message.ResponerName = challenger.Nickname;
		message.ResponerHeadIcon = challenger.HeadIcon;
		message.ResponerFans = (uint)challenger.Fans;
		message.ResponerNation = challenger.Nation;
		message.ResponerClubName = world.Clubs.Of(challenger)?.Name ?? "";
		message.ChallengeAppearances = world.Outfits.Look(challenger);
	}

	void TakeUp(Invite invite, Player challenger)
	{
		Join(invite, challenger);
		var message = invite.Message;
		invite.Phase = InviteFightPhase.WaitInviterConfirm;

		// To these two only: it would block anybody else. The inviter is shown who asks.
		var question = new InviteFightMsg(message) { InviterHeadIcon = challenger.HeadIcon };
		foreach (var id in new[] { message.InviterId, challenger.Id })
			if (world.Online.TryGetValue(id, out var session))
				session.Send(question);

		invite.Alarm = world.Agenda.In(Answer, () => End(invite, InviteFightError.TimeOut));
	}

	public void Confirm(Session session, string id, bool agrees)
	{
		if (!invites.TryGetValue(id, out var invite) || invite.Phase != InviteFightPhase.WaitInviterConfirm || invite.Message.InviterId != session.PlayerId)
			return;

		invite.Alarm?.Cancel();
		if (!agrees)
			End(invite, InviteFightError.GiveUp);
		else if (!IsFree(session.PlayerId))
			End(invite, InviteFightError.InviterIsMatching);
		else if (invite.Robot == null && !IsFree(invite.Message.ResponseUserId))
			End(invite, InviteFightError.ResponerDisconnect);
		else
			Fight(invite);
	}

	void End(Invite invite, InviteFightError error)
	{
		if (invite.IsOver)
			return;

		invite.Alarm?.Cancel();
		invite.Phase = InviteFightPhase.AbnormalExit;
		invite.Message.Error = error;
		Tell(invite);
	}

	void Fight(Invite invite)
	{
		invite.Phase = InviteFightPhase.Fighting;
		Tell(invite);

		var inviter = world.Players[invite.Message.InviterId];
		var responder = invite.Robot == null ? world.Players[invite.Message.ResponseUserId] : null;
		var stadium = world.Catalogues.Stadiums[Math.Min(inviter.Stadium, responder?.Stadium ?? inviter.Stadium)];
		var terms = new MatchTerms(stadium, invite.Message.RoundCount, invite.Message.WindIsHave, invite.Message.SkilIsHave, Friendly: true);

		foreach (var player in new[] { inviter, responder }.OfType<Player>())
		{
			world.Matchmaker.Stop(player.Id);
			world.Online[player.Id].LeaveHub();
		}
		var one = new Side(world, world.Profiles.Fill(inviter, Matches.OpponentMask), atStake: false);
		var other = new Side(world, invite.Robot ?? world.Profiles.Fill(responder!, Matches.OpponentMask), atStake: false);
		world.Matches.Begin(terms, one, other).WhenOver = (match, winner) => Over(invite, one, other, winner);
	}

	void Over(Invite invite, Side inviter, Side responder, Side? winner)
	{
		if (winner == null)
		{
			End(invite, inviter.HasLeft ? InviteFightError.InviterDisconnect : InviteFightError.ResponerDisconnect);
			return;
		}

		invite.Phase = InviteFightPhase.NormalExit;
		(invite.Message.InviteFightGameState.InviterScore, invite.Message.InviteFightGameState.ResponserScore) = ((uint)inviter.Goals, (uint)responder.Goals);
		Tell(invite);
		foreach (var side in new[] { inviter, responder }.Where(s => !s.IsRobot))
		{
			var player = world.Players[side.Id];
			world.Tasks.Count(player, invite.Club == 0 ? TaskType.WorldFriendMath : TaskType.ClubFriendMath);
			if (side == winner)
				world.Tasks.Count(player, TaskType.WinFriendMath);
		}
	}
}
