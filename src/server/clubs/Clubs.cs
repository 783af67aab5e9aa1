using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Manages all clubs, including those that consist of robots.</summary>
sealed partial class Clubs
{
	const int MaxLines = 100;
	const uint FirstPlayerClub = 1001;

	/// <summary>
	/// Limits how many fans the members of a new robot club can have: this many times the number of fans that the club requires of new
	/// members.
	/// </summary>
	const int MaxFansRatio = 20;

	readonly World world;
	readonly Records<Club> clubs;

	/// <summary>The ids of all clubs.</summary>
	readonly List<uint> ids;

	/// <summary>The id of each robot's club, by robot id. The club of a human player is stored in their player record.</summary>
	readonly Dictionary<uint, uint> robotClubs = [];

	public ClubRules Rules { get; }

	public Clubs(World world, ServerOptions options)
	{
		this.world = world;
		Rules = new(world, options);
		clubs = world.AddRecords("club", Club.Parser);
		ids = world.Store.Query("SELECT id FROM club ORDER BY id", r => (uint)r.GetInt64(0));
		var clubRows = world.Catalogues.Tables.Read("clubs");
		world.Scheduler.After(0, () => CreateRobotClubs(clubRows));
	}

	/// <summary>
	/// Loads the club memberships of all robots. Also creates the robot clubs from clubs.csv that are missing in the database.
	/// </summary>
	void CreateRobotClubs(List<CatalogueRow> rows)
	{
		foreach (var club in All)
			foreach (var member in club.Members.Where(m => world.Robots.IsPermanent(m.Player)))
				robotClubs[member.Player] = club.Id;

		// Start with the clubs that require the most fans. Otherwise, the few robots with enough fans for these clubs could join other
		// clubs first.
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
			foreach (var robot in ChooseRobots(club.JoinFans, row.Int("member_count")))
			{
				club.Members.Add(new ClubMember
				{
					Player = robot,
					Job = club.Members.Count == 0 ? ClubJobPos.Cdr : club.Members.Count < 3 ? ClubJobPos.ViceCdr : ClubJobPos.NormalMember,
					Joined = world.Now,
					Fans = world.ClubMatches.EarlierFans(robot),
				});
				robotClubs[robot] = club.Id;
			}
			Add(club);
		}
	}

	/// <summary>
	/// Returns random robots for a new robot club. The robot with the most fans comes first, because it becomes president.
	/// </summary>
	IEnumerable<uint> ChooseRobots(int joinFans, int count) => Enumerable.Range(1, world.Robots.Count).Select(i => (uint)i)
		.Where(i => HasNoClub(i) && world.Robots.Fans(i) >= joinFans && world.Robots.Fans(i) <= MaxFansRatio * Math.Max(joinFans, 100))
		.OrderBy(i => SeededRandom.For(i, 1).Next()).Take(count)
		.OrderByDescending(world.Robots.Fans).ToArray();

	void Add(Club club)
	{
		world.Store.Change("INSERT INTO club_name (name, club) VALUES ($1, $2)", club.Name, club.Id);
		clubs.Add(club.Id, club);
		ids.Add(club.Id);
	}

	/// <summary>Whether no other club has this name or a similar one.</summary>
	/// <param name="own">Id of the club that wants the name, or 0 for a new club</param>
	public bool IsNameFree(string name, uint own = 0)
	{
		var skeleton = TextFilter.Skeleton(name);
		return !world.Store.Query("SELECT name FROM club_name WHERE club <> $1", static r => r.GetString(0), own)
			.Exists(other => TextFilter.Skeleton(other) == skeleton);
	}

	public void Rename(Club club, string name)
	{
		world.Store.Change("UPDATE club_name SET name = $1 WHERE club = $2", name, club.Id);
		club.Name = name;
		club.RenamedAt = world.Now;
	}

	public long RenameCooldownLeft(Club club) => world.RemainingWait(club.RenamedAt + Rules.RenameCooldown, Rules.RenameCooldown);

	public Club? Find(uint id) => clubs.Find(id);

	public Club? Of(Player player) => clubs.Find(robotClubs.GetValueOrDefault(player.Id, player.Club));

	public IEnumerable<Club> All => ids.ToArray().Select(id => clubs.Find(id)).OfType<Club>();

	/// <summary>Whether a robot isn't in any club.</summary>
	public bool HasNoClub(uint robot) => !robotClubs.ContainsKey(robot);

	/// <summary>Whether the club was founded by a player. The server creates all other clubs.</summary>
	public static bool IsFoundedByPlayer(Club club) => club.Id >= FirstPlayerClub;

	public static ClubMember? Member(Club club, uint player) => club.Members.FirstOrDefault(m => m.Player == player);

	public static ClubJobPos Job(Club? club, uint player) => club == null ? ClubJobPos.NoJobPos : Member(club, player)?.Job ?? ClubJobPos.NoJobPos;

	/// <summary>Sends a message to all members who are online.</summary>
	public void SendToMembers(Club club, IMessage message, uint except = 0)
	{
		var frame = FrameWriter.Write(message);
		foreach (var member in club.Members)
			if (member.Player != except && world.Online.TryGetValue(member.Player, out var session) && session.HasLoadedProfile)
				session.Send(frame);
	}

	/// <summary>Adds a message such as "A player has joined" to the club's chat.</summary>
	public void AddNote(Club club, ClubChatSysMsg note)
	{
		note.SendTime = world.Now;
		// Only keep the latest message about a player joining or leaving. Otherwise, such messages could displace the members' chat
		// messages.
		if (note.Type is ClubBroadCastType.CctJoinUs or ClubBroadCastType.CctExit
			&& club.Notes.FirstOrDefault(n => n.Type == note.Type && n.OperatorName == note.OperatorName) is { } earlier)
			club.Notes.Remove(earlier);
		club.Notes.Add(note);
		if (club.Notes.Count > MaxLines)
			club.Notes.RemoveAt(0);
		SendToMembers(club, note);
	}

	/// <summary>Gives a club member a new job, such as vice-president, and notifies all members.</summary>
	public void GiveJob(Club club, Player president, ClubMember member, ClubJobPos job)
	{
		member.Job = job;
		SendToMembers(club, new ClubChangeJobPos { Succeeded = true, UserId = member.Player, JobPos = job });
		AddNote(club, new()
		{
			Type = ClubBroadCastType.CctJobPos,
			OperatorName = president.Nickname,
			TargetName = world.FindAnyone(member.Player)?.Nickname ?? "",
			JobPos = job,
		});
		if (world.Online.TryGetValue(member.Player, out var session) && session.HasLoadedProfile)
			session.Send(OwnClubData(session.Player));
	}

	public void AddChatLine(Club club, ClubChatMsg line)
	{
		club.Lines.Add(line);
		if (club.Lines.Count > MaxLines)
			club.Lines.RemoveAt(0);
		SendToMembers(club, line);
	}

	public ClubChatInitMsg History(Club club) => new()
	{
		ChatList = { club.Lines.TakeLast(50) },
		ChatSysList = { club.Notes.TakeLast(50) },
		InviteFightList = { world.Invites.LatestChallenges(club.Id) },
	};

	/// <summary>
	/// Returns the id for a new club. Ids of deleted clubs must not be reused, because old club invitations may still refer to them.
	/// </summary>
	uint NewId()
	{
		const long FirstSecond = 1_577_836_800;
		return lastId = (uint)Math.Max(world.Now - FirstSecond, Math.Max(lastId, ids.DefaultIfEmpty(FirstPlayerClub).Max()) + 1);
	}

	uint lastId;

	public Club CreateClub(Player player, CreateClubMsg request)
	{
		var club = new Club
		{
			Id = NewId(),
			Name = request.ClubName,
			Notice = Rules.Notice(request.ClubDesc),
			Flag1 = request.Flag1,
			Flag1Color = request.Flag1Color,
			Flag2 = request.Flag2,
			Flag2Color = request.Flag2Color,
			Nation = player.Nation,
			Join = request.Switch,
			JoinFans = ClubRules.JoinFans(request.JoinCondition),
			Created = world.Now,
			Week = world.Leagues.Clock.Week,
		};
		Add(club);
		AddMember(club, player, ClubJobPos.Cdr);
		return club;
	}
}
