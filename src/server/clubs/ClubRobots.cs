using Zt4Proto;

namespace Server;

/// <summary>Controls what robots do in clubs, such as joining the clubs of real players and accepting their challenges.</summary>
sealed class ClubRobots
{
	const int MaxCandidates = 20;

	readonly World world;
	readonly double[] answerDelay, joinDelay, joinDelayAfterAdvert;
	readonly int targetMembers;

	readonly Dictionary<uint, Scheduler.Timer> joinTimers = [];

	public ClubRobots(World world)
	{
		this.world = world;
		answerDelay = world.Settings.Numbers("robot", "answers_application");
		joinDelay = world.Settings.Numbers("robot", "joins_club");
		joinDelayAfterAdvert = world.Settings.Numbers("robot", "joins_after_advert");
		targetMembers = world.Settings.Int("robot", "club_company");
		world.Scheduler.After(0, () =>
		{
			foreach (var club in world.Clubs.All)
				foreach (var request in club.Requests)
					ScheduleAnswer(club, request.UserId);
		});
	}

	double RandomDelay(double[] range) => range[0] + world.Random.NextDouble() * (range[1] - range[0]);

	static uint President(Club club) => club.Members.FirstOrDefault(m => m.Job == ClubJobPos.Cdr)?.Player ?? 0;

	/// <summary>Makes a robot who is president of a club answer a player's application after a random delay.</summary>
	public void ScheduleAnswer(Club club, uint applicant)
	{
		var id = club.Id;
		if (world.Robots.IsPermanent(President(club)))
			world.Scheduler.After(RandomDelay(answerDelay), () => Answer(id, applicant));
	}

	void Answer(uint id, uint applicant)
	{
		if (world.Clubs.Find(id) is not { } club || !Clubs.HasApplied(club, applicant))
			return;

		Clubs.RemoveRequest(club, applicant);
		if (world.Players.Find(applicant) is { } player && world.Clubs.CanJoin(club, player))
			world.Clubs.Join(club, player);
	}

	/// <summary>Lets robots join a player's club one by one while the club's president is online.</summary>
	public void ScheduleRobotJoin(Club club)
	{
		if (!joinTimers.ContainsKey(club.Id) && world.Online.ContainsKey(President(club)))
			ScheduleJoinAfter(club.Id, joinDelay);
	}

	/// <summary>Makes robots join a player's club sooner, because the club has posted an invitation in the chat.</summary>
	public void OnClubAdvertised(Club club)
	{
		if (!world.Online.ContainsKey(President(club)))
			return;

		joinTimers.GetValueOrDefault(club.Id)?.Cancel();
		ScheduleJoinAfter(club.Id, joinDelayAfterAdvert);
	}

	void ScheduleJoinAfter(uint club, double[] delayRange) =>
		joinTimers[club] = world.Scheduler.After(RandomDelay(delayRange), () => LetRobotJoin(club));

	void LetRobotJoin(uint id)
	{
		joinTimers.Remove(id);
		if (world.Clubs.Find(id) is not { } club || !world.Online.ContainsKey(President(club)))
			return;

		ScheduleJoinAfter(id, joinDelay);
		if (club.Members.Count + club.Requests.Count >= targetMembers || FindCandidate(club) is not { } robot)
			return;
		if (club.Join == JoinSwitch.JoinOn)
			world.Clubs.Join(club, robot);
		else
			world.Clubs.AddApplication(club, robot);
	}

	/// <summary>
	/// Chooses a robot to join a player's club, with about as many fans as the club's president. Returns null if no robot can join.
	/// </summary>
	Player? FindCandidate(Club club)
	{
		var presidentFame = Math.Log(1 + world.Players[President(club)].Fans);
		uint[] candidates =
		[
			.. Enumerable.Range(1, world.Robots.Count).Select(i => (uint)i)
				.Where(i => world.Clubs.HasNoClub(i) && world.Robots.IsOnline(i)
					&& world.Robots.Fans(i) >= club.JoinFans && !Clubs.HasApplied(club, i))
				.OrderBy(i => Math.Abs(Math.Log(1 + world.Robots.Fans(i)) - presidentFame)).Take(MaxCandidates),
		];
		return candidates.Length > 0 && world.Robots.Find(candidates[world.Random.Next(candidates.Length)]) is { } robot
			&& world.Clubs.CanJoin(club, robot)
			? robot
			: null;
	}

	/// <summary>Chooses a robot of the club to accept a member's challenge to a friendly match, or returns null.</summary>
	public Player? PickChallenger(Club club)
	{
		uint[] members = [.. club.Members.Select(m => m.Player).Where(world.Robots.IsPermanent)];
		return members.Length == 0 ? null : world.Robots.Find(members[world.Random.Next(members.Length)]);
	}
}
