using Google.Protobuf;
using Zt4Proto;

namespace Server;

// Joining and leaving clubs.
partial class Clubs
{
	void AddMember(Club club, Player player, ClubJobPos job)
	{
		club.Members.Add(new ClubMember { Player = player.Id, Job = job, Joined = world.Now });
		if (world.Robots.IsPermanent(player.Id))
			world.AfterRequest(() => robotClubs[player.Id] = club.Id);
		else
			(player.Club, player.ClubState) = (club.Id, (int)ClubState.FirstJoin);
		foreach (var other in All)
			RemoveRequest(other, player.Id);
	}

	public static bool HasApplied(Club club, uint player) => club.Requests.Any(r => r.UserId == player);

	/// <summary>Stores a player's application to join a club and notifies the club's president.</summary>
	public void AddApplication(Club club, Player player)
	{
		var request = new JoinClubRequestMsg
		{
			UserId = player.Id,
			UserName = player.Nickname,
			HeadIcon = player.HeadIcon,
			CurrentFans = (int)player.Fans,
			Nation = player.Nation,
			RequestTime = world.Now,
		};
		club.Requests.Add(request);

		// Only notify the president, because the client doesn't show the applications to other members.
		if (club.Members.FirstOrDefault(m => m.Job == ClubJobPos.Cdr) is { } president)
			world.Send(president.Player, request);
		world.ClubRobots.ScheduleAnswer(club, player.Id);
	}

	public static void RemoveRequest(Club club, uint player)
	{
		if (club.Requests.FirstOrDefault(r => r.UserId == player) is { } request)
			club.Requests.Remove(request);
	}

	/// <summary>
	/// Whether the club accepts this player. Players who have left another club don't have to wait before they join the next one.
	/// </summary>
	public bool CanJoin(Club club, Player player) =>
		Of(player) == null && club.Join != JoinSwitch.JoinOff && club.Members.Count < Rules.MaxMembers && player.Fans >= club.JoinFans;

	/// <summary>Gives the player a reward in coins for the first club that they join or found.</summary>
	public void PayFirstClubBonus(Player player)
	{
		if (player.HadClub)
			return;

		player.HadClub = true;
		player.ClubBonus = Rules.FirstClubCoins;
		world.Gifts.Give(player, [new(Wallet.CoinItem, Rules.FirstClubCoins)], "first club");
	}

	/// <summary>Adds a player to a club and notifies all members.</summary>
	public void Join(Club club, Player player)
	{
		var isRobot = world.Robots.IsPermanent(player.Id);
		AddMember(club, player, ClubJobPos.NormalMember);
		if (!isRobot)
			PayFirstClubBonus(player);

		var joined = new JoinClubMsg { Succeeded = true, ClubId = club.Id, ClubName = club.Name, UserId = player.Id };
		if (world.Online.TryGetValue(player.Id, out var session) && session.HasLoadedProfile)
		{
			session.Send(joined);
			SendClubData(session);
		}
		SendToMembers(club, joined, except: player.Id);
		AddNote(club, new() { Type = ClubBroadCastType.CctJoinUs, OperatorName = player.Nickname, TargetName = player.Nickname });
		world.ClubMatches.JoinLate(club);
	}

	/// <summary>Sends a player all data of their club.</summary>
	public void SendClubData(Session session)
	{
		if (Of(session.Player) is not { } club)
			return;

		if (session.Player.ClubBonus > 0)
			session.Send(new FirstJoinClubAwardMsg { CoinCount = session.Player.ClubBonus });
		session.Player.ClubBonus = 0;
		session.Send(OwnClubData(session.Player));
		session.Send(History(club));
		session.Send(world.ClubMatches.Group(club));
		world.ClubRobots.ScheduleRobotJoin(club);
	}

	/// <summary>
	/// Removes a member from a club. If the president leaves, a human member becomes the new president. If there is none, the club is
	/// deleted.
	/// </summary>
	/// <param name="message">The notification for all members, including the one who leaves</param>
	public void Leave(Club club, Player player, ClubState state, IMessage message)
	{
		if (Member(club, player.Id) is not { } member)
			return;

		world.Invites.EndClubChallenges(player.Id);
		SendToMembers(club, message);
		club.Members.Remove(member);
		if (world.Robots.IsPermanent(player.Id))
			world.AfterRequest(() => robotClubs.Remove(player.Id));
		else
			(player.Club, player.ClubState, player.HadClub) = (0, (int)state, true);
		if (member.Job != ClubJobPos.Cdr)
			return;

		var people = club.Members.Where(m => !world.Robots.IsPermanent(m.Player));
		if (people.OrderByDescending(m => m.Job).ThenByDescending(m => m.Fans).FirstOrDefault() is { } successor)
			GiveJob(club, player, successor, ClubJobPos.Cdr);
		else
			Remove(club);
	}

	void Remove(Club club)
	{
		world.Store.Change("DELETE FROM club_name WHERE club = $1", club.Id);
		clubs.Remove(club.Id);
		uint[] members = [.. club.Members.Select(m => m.Player)];
		world.AfterRequest(() =>
		{
			ids.Remove(club.Id);
			foreach (var member in members)
				robotClubs.Remove(member);
		});
	}

	public void Dissolve(Club club)
	{
		foreach (var member in club.Members)
			world.Invites.EndClubChallenges(member.Player);
		SendToMembers(club, new DissolveClubMsg { Succeeded = true, ClubId = club.Id });
		foreach (var member in club.Members.ToArray())
			if (world.Players.Find(member.Player) is { } player)
			{
				player.Club = 0;
				player.ClubState = (int)ClubState.Dissolved;
				player.HadClub = true;
				if (!world.Online.ContainsKey(player.Id))
					world.Mailbox.Post(player, MailKind.ClubDissolved, []);
			}
		Remove(club);
	}
}
