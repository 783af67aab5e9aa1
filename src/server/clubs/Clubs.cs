using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>All clubs, those of people and those of robots.</summary>
sealed class Clubs
{
	const int MostLines = 100;
	const uint FirstOfPeople = 1001;

	/// <summary>Robots with so many times the fans that a club asks for look for a better one.</summary>
	const int Reach = 20;

	readonly World world;
	readonly Records<Club> clubs;

	/// <summary>Numbers of all clubs.</summary>
	readonly List<uint> ids;

	/// <summary>Clubs by the robots in them; people keep theirs themselves.</summary>
	readonly Dictionary<uint, uint> ofRobots = [];

	public ClubRules Rules { get; }

	public Clubs(World world, ServerOptions options)
	{
		this.world = world;
		Rules = new(world, options);
		clubs = world.Keep("club", Club.Parser);
		ids = world.Store.Query("SELECT id FROM club ORDER BY id", r => (uint)r.GetInt64(0));
		var made = world.Catalogues.Tables.Read("clubs");
		world.Agenda.In(0, () => Settle(made));
	}

	/// <summary>Founds the robots' clubs, once, and finds out which robot is where.</summary>
	void Settle(List<TableRow> rows)
	{
		foreach (var club in All)
			foreach (var member in club.Members.Where(m => world.Robots.IsResident(m.Player)))
				ofRobots[member.Player] = club.Id;

		// Who asks for most fans chooses first.
		foreach (var row in rows.Where(r => clubs.Find(r.UInt("club_id")) == null).OrderByDescending(r => r.Int("join_condition")))
		{
			var club = new Club
			{
				Id = row.UInt("club_id"),
				Name = row.Text("club_name"),
				Notice = row.Text("notice_board"),
				Flag1 = row.Text("flag1"),
				Flag1Color = row.Text("flag1_color"),
				Flag2 = row.Text("flag2"),
				Flag2Color = row.Text("flag2_color"),
				Nation = row.Text("nation"),
				Join = (JoinSwitch)row.Int("join_switch"),
				JoinFans = row.Int("join_condition"),
				Created = world.Now,
			};
			foreach (var robot in Squad(club.JoinFans, row.Int("member_count")))
			{
				club.Members.Add(new ClubMember
				{
					Player = robot,
					Job = club.Members.Count == 0 ? ClubJobPos.Cdr : club.Members.Count < 3 ? ClubJobPos.ViceCdr : ClubJobPos.NormalMember,
					Joined = world.Now,
					Fans = world.ClubMatches.Past(robot),
				});
				ofRobots[robot] = club.Id;
			}
			Add(club);
		}
	}

	/// <summary>Robots with the fans that a club asks for, and not far too many; the most famous first.</summary>
	IEnumerable<uint> Squad(int joinFans, int count) => Enumerable.Range(1, world.Robots.Count).Select(i => (uint)i)
		.Where(i => IsFree(i) && world.Robots.Fans(i) >= joinFans && world.Robots.Fans(i) <= Reach * Math.Max(joinFans, 100))
		.OrderBy(i => Draws.Of(i, 1).Next()).Take(count)
		.OrderByDescending(world.Robots.Fans).ToArray();

	void Add(Club club)
	{
		world.Store.Change("INSERT INTO club_name (name, club) VALUES ($1, $2)", club.Name, club.Id);
		clubs.Add(club.Id, club);
		ids.Add(club.Id);
	}

	public bool IsNameFree(string name) => world.Store.Query("SELECT 1 FROM club_name WHERE name = $1", _ => true, name).Count == 0;

	public void Rename(Club club, string name)
	{
		world.Store.Change("UPDATE club_name SET name = $1 WHERE club = $2", name, club.Id);
		club.Name = name;
		club.RenamedAt = world.Now;
	}

	public Club? Find(uint id) => clubs.Find(id);

	public Club? Of(Player player) => clubs.Find(ofRobots.GetValueOrDefault(player.Id, player.Club));

	public IEnumerable<Club> All => ids.ToArray().Select(id => clubs.Find(id)).OfType<Club>();

	/// <summary>For robots: in no club.</summary>
	public bool IsFree(uint robot) => !ofRobots.ContainsKey(robot);

	/// <summary>A person founded it.</summary>
	public static bool IsOfPeople(Club club) => club.Id >= FirstOfPeople;

	public static ClubMember? Member(Club club, uint player) => club.Members.FirstOrDefault(m => m.Player == player);

	public static ClubJobPos Job(Club? club, uint player) => club == null ? ClubJobPos.NoJobPos : Member(club, player)?.Job ?? ClubJobPos.NoJobPos;

	/// <summary>Its name and emblem, for a player's row.</summary>
	public static ClubRecord Sign(Club club) => new()
	{
		ClubId = club.Id,
		ClubName = club.Name,
		Flag1 = club.Flag1,
		Flag1Color = club.Flag1Color,
		Flag2 = club.Flag2,
		Flag2Color = club.Flag2Color,
	};

	public ClubRecord Record(Club club) => new()
	{
		ClubId = club.Id,
		ClubName = club.Name,
		Flag1 = club.Flag1,
		Flag1Color = club.Flag1Color,
		Flag2 = club.Flag2,
		Flag2Color = club.Flag2Color,
		Nation = club.Nation,
		JoinSwitch = club.Join,
		JoinCondition = club.JoinFans,
		MemberCount = club.Members.Count,
		MemberMaxCount = Rules.MostMembers,
		NoticeBoard = club.Notice,
		CreationTime = club.Created,
		ChangeNameRemainTime = Math.Max(0, club.RenamedAt + Rules.RenamePause - world.Now),
		TotalFans = TotalFans(club),
		ClubMatchGroupId = club.MatchGroup == 0 ? -1 : club.MatchGroup,
		ClubMatchFans = world.ClubMatches.Fans(club),
		LastPlace = club.LastPlace,
		LastTotalFans = club.LastFans,
	};

	public int TotalFans(Club club) => club.Members.Sum(world.ClubMatches.Points);

	public IEnumerable<ClubMemberRecord> Members(Club club) => club.Members
		.OrderByDescending(m => m.Job).ThenByDescending(m => m.Fans)
		.Select(m => (Member: m, Player: world.FindAnyone(m.Player)))
		.Where(m => m.Player != null)
		.Select(m => new ClubMemberRecord
		{
			UserName = m.Player!.Nickname,
			JobPos = m.Member.Job,
			HeadIcon = m.Player.HeadIcon,
			ClubLeagueFans = world.ClubMatches.Points(m.Member),
			Nation = m.Player.Nation,
			CurrentFans = (int)m.Player.Fans,
			UserId = m.Player.Id,
			JoinTime = m.Member.Joined,
			Male = m.Player.Male,
			Appearances = world.Outfits.Look(m.Player),
			IsOnline = world.Online.ContainsKey(m.Player.Id) || world.Robots.IsAwake(m.Player.Id),
			LogoutTime = world.Robots.LastSeen(m.Player.Id) ?? m.Player.LastSeen,
		});

	/// <summary>The own club with its members. It throws open club lists into the club's home: send it only where that is right.</summary>
	public MyClubDataMsg Own(Player player)
	{
		if (Of(player) is not { } club)
			return new() { State = player.HadClub ? (ClubState)player.ClubState : ClubState.NeverBefore };

		var message = new MyClubDataMsg
		{
			State = player.ClubState == (int)ClubState.FirstJoin ? ClubState.FirstJoin : ClubState.HaveClub,
			Club = Record(club),
			Members = { Members(club) },
			Version = (uint)(club.Members.Count + 1),
		};
		player.ClubState = (int)ClubState.HaveClub;
		return message;
	}

	/// <summary>To all members who are online.</summary>
	public void Tell(Club club, IMessage message, uint except = 0)
	{
		var frame = FrameWriter.Write(message);
		foreach (var member in club.Members)
			if (member.Player != except && world.Online.TryGetValue(member.Player, out var session) && session.HasProfile)
				session.Send(frame);
	}

	/// <summary>A line in the club's chat about what has happened, kept for the history.</summary>
	public void Note(Club club, ClubChatSysMsg note)
	{
		note.SendTime = world.Now;
		club.Notes.Add(note);
		if (club.Notes.Count > MostLines)
			club.Notes.RemoveAt(0);
		Tell(club, note);
	}

	/// <summary>The same about a member's new job.</summary>
	public void NoteJob(Club club, Player by, ClubMember member) => Note(club, new()
	{
		Type = ClubBroadCastType.CctJobPos,
		OperatorName = by.Nickname,
		TargetName = world.FindAnyone(member.Player)?.Nickname ?? "",
		JobPos = member.Job,
	});

	public void Say(Club club, ClubChatMsg line)
	{
		club.Lines.Add(line);
		if (club.Lines.Count > MostLines)
			club.Lines.RemoveAt(0);
		Tell(club, line);
	}

	public ClubChatInitMsg History(Club club) => new()
	{
		ChatList = { club.Lines.TakeLast(50) },
		ChatSysList = { club.Notes.TakeLast(50) },
		InviteFightList = { world.Invites.Open(club.Id) },
	};

	public Club Found(Player player, CreateClubMsg wish)
	{
		var club = new Club
		{
			Id = Math.Max(FirstOfPeople, ids.Count == 0 ? 0 : ids.Max() + 1),
			Name = wish.ClubName,
			Notice = Rules.Notice(wish.ClubDesc),
			Flag1 = wish.Flag1,
			Flag1Color = wish.Flag1Color,
			Flag2 = wish.Flag2,
			Flag2Color = wish.Flag2Color,
			Nation = player.Nation,
			Join = wish.Switch,
			JoinFans = ClubRules.JoinFans(wish.JoinCondition),
			Created = world.Now,
			Week = world.Leagues.Clock.Week,
		};
		Add(club);
		Enter(club, player, ClubJobPos.Cdr);
		return club;
	}

	void Enter(Club club, Player player, ClubJobPos job)
	{
		club.Members.Add(new ClubMember { Player = player.Id, Job = job, Joined = world.Now });
		if (world.Robots.IsResident(player.Id))
			ofRobots[player.Id] = club.Id;
		else
			(player.Club, player.ClubState) = (club.Id, (int)ClubState.FirstJoin);
		foreach (var other in All)
			RemoveRequest(other, player.Id);
	}

	public static bool HasApplied(Club club, uint player) => club.Requests.Any(r => r.UserId == player);

	/// <summary>Leaves an application with the club and tells its president.</summary>
	public void Apply(Club club, Player player)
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

		// Nobody else holds a list of them.
		if (club.Members.FirstOrDefault(m => m.Job == ClubJobPos.Cdr) is { } president && world.Online.TryGetValue(president.Player, out var session))
			session.Send(request);
		world.ClubRobots.Consider(club, player.Id);
	}

	public static void RemoveRequest(Club club, uint player)
	{
		if (club.Requests.FirstOrDefault(r => r.UserId == player) is { } request)
			club.Requests.Remove(request);
	}

	public bool MayJoin(Club club, Player player) =>
		Of(player) == null && club.Join != JoinSwitch.JoinOff && club.Members.Count < Rules.MostMembers && player.Fans >= club.JoinFans;

	/// <summary>Makes somebody a member and tells everyone concerned.</summary>
	public void Join(Club club, Player player)
	{
		var isRobot = world.Robots.IsResident(player.Id);
		var isFirst = !isRobot && !player.HadClub;
		Enter(club, player, ClubJobPos.NormalMember);
		player.HadClub |= !isRobot;
		if (isFirst)
			world.Gifts.Give(player, [new(Purse.CoinItem, Rules.FirstClubCoins)], "first club");

		var joined = new JoinClubMsg { Succeeded = true, ClubId = club.Id, ClubName = club.Name, UserId = player.Id };
		if (world.Online.TryGetValue(player.Id, out var session) && session.HasProfile)
		{
			if (isFirst)
				session.Send(new FirstJoinClubAwardMsg { CoinCount = Rules.FirstClubCoins });
			session.Send(joined);
			Welcome(session);
		}
		Tell(club, joined, except: player.Id);
		Note(club, new() { Type = ClubBroadCastType.CctJoinUs, OperatorName = player.Nickname, TargetName = player.Nickname });
	}

	/// <summary>Everything that a member needs to see his club.</summary>
	public void Welcome(Session session)
	{
		if (Of(session.Player) is not { } club)
			return;

		session.Send(Own(session.Player));
		session.Send(History(club));
		session.Send(world.ClubMatches.Group(club));
		world.ClubRobots.Expect(club);
	}

	/// <summary>If the president goes, the vice with most fans takes over, but no robot; where nobody is left to lead, the club ends.</summary>
	public void Leave(Club club, Player player, ClubState state)
	{
		if (Member(club, player.Id) is not { } member)
			return;

		club.Members.Remove(member);
		if (world.Robots.IsResident(player.Id))
			ofRobots.Remove(player.Id);
		else
			(player.Club, player.ClubState, player.HadClub) = (0, (int)state, true);
		if (member.Job != ClubJobPos.Cdr)
			return;

		var people = club.Members.Where(m => !world.Robots.IsResident(m.Player));
		if (people.OrderByDescending(m => m.Job).ThenByDescending(m => m.Fans).FirstOrDefault() is { } heir)
		{
			heir.Job = ClubJobPos.Cdr;
			NoteJob(club, player, heir);
		}
		else
			Remove(club);
	}

	void Remove(Club club)
	{
		world.Store.Change("DELETE FROM club_name WHERE club = $1", club.Id);
		clubs.Remove(club.Id);
		ids.Remove(club.Id);
		foreach (var member in club.Members)
			ofRobots.Remove(member.Player);
	}

	public void Dissolve(Club club)
	{
		Tell(club, new DissolveClubMsg { Succeeded = true, ClubId = club.Id });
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
