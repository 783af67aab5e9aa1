using Zt4Proto;

namespace Server;

/// <summary>
/// What robots do for clubs, so that nobody is alone in one: their presidents answer applications, some join a club that
/// a person leads, and the members take up challenges. They write nothing and lead no club but their own.
/// </summary>
sealed class ClubRobots
{
	/// <summary>Of those who may join, so many of about the president's fame are considered.</summary>
	const int MaxCandidates = 20;

	readonly World world;
	readonly double[] answerDelay, visitDelay, visitDelayAfterAdvert;
	readonly int targetMembers;

	/// <summary>By club: when the next robot asks to join.</summary>
	readonly Dictionary<uint, Scheduler.Timer> visits = [];

	public ClubRobots(World world)
	{
		this.world = world;
		answerDelay = world.Settings.Numbers("robot", "answers_application");
		visitDelay = world.Settings.Numbers("robot", "joins_club");
		visitDelayAfterAdvert = world.Settings.Numbers("robot", "joins_after_advert");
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

	/// <summary>A robot that leads the club answers the application after a while.</summary>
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
		if (world.Players.Find(applicant) is { } player && world.Clubs.MayJoin(club, player))
			world.Clubs.Join(club, player);
	}

	/// <summary>The president is there: robots will come, one by one.</summary>
	public void ScheduleVisit(Club club)
	{
		if (!visits.ContainsKey(club.Id) && world.Online.ContainsKey(President(club)))
			ScheduleVisitAfter(club.Id, visitDelay);
	}

	/// <summary>The club has been advertised.</summary>
	public void OnClubAdvertised(Club club)
	{
		if (!world.Online.ContainsKey(President(club)))
			return;

		visits.GetValueOrDefault(club.Id)?.Cancel();
		ScheduleVisitAfter(club.Id, visitDelayAfterAdvert);
	}

	void ScheduleVisitAfter(uint club, double[] when) => visits[club] = world.Scheduler.After(RandomDelay(when), () => Visit(club));

	void Visit(uint id)
	{
		visits.Remove(id);
		if (world.Clubs.Find(id) is not { } club || !world.Online.ContainsKey(President(club)))
			return;

		ScheduleVisitAfter(id, visitDelay);
		if (club.Members.Count + club.Requests.Count >= targetMembers || FindCandidate(club) is not { } robot)
			return;
		if (club.Join == JoinSwitch.JoinOn)
			world.Clubs.Join(club, robot);
		else
			world.Clubs.Apply(club, robot);
	}

	/// <summary>Somebody without a club who is there just now and may join this one.</summary>
	Player? FindCandidate(Club club)
	{
		var fame = Math.Log(1 + world.Players[President(club)].Fans);
		uint[] circle =
		[
			.. Enumerable.Range(1, world.Robots.Count).Select(i => (uint)i)
				.Where(i => world.Clubs.HasNoClub(i) && world.Robots.IsOnline(i) && world.Robots.Fans(i) >= club.JoinFans && !Clubs.HasApplied(club, i))
				.OrderBy(i => Math.Abs(Math.Log(1 + world.Robots.Fans(i)) - fame)).Take(MaxCandidates),
		];
		return circle.Length > 0 && world.Robots.Find(circle[world.Random.Next(circle.Length)]) is { } robot && world.Clubs.MayJoin(club, robot) ? robot : null;
	}

	/// <summary>Somebody of the club who takes up a challenge, if there are robots in it.</summary>
	public Player? PickChallenger(Club club)
	{
		uint[] members = [.. club.Members.Select(m => m.Player).Where(world.Robots.IsPermanent)];
		return members.Length == 0 ? null : world.Robots.Find(members[world.Random.Next(members.Length)]);
	}
}
