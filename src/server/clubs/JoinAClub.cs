using Zt4Proto;

namespace Server;

/// <summary>Lets a player join a club or, if the club doesn't accept everyone, apply for membership.</summary>
sealed class JoinAClub : Handler<JoinClubMsg>
{
	/// <summary>Limits how often a player can join a club, because all members are notified each time.</summary>
	RateLimiter<uint> joinLimiter = null!;

	protected override void Start() => joinLimiter = new(World, new(Burst: 5, Interval: 60));

	protected override void Handle(Session session, JoinClubMsg request)
	{
		var player = session.Player;
		if (World.Clubs.Find(request.ClubId) is not { } club || !World.Clubs.CanJoin(club, player)
			|| !Clubs.HasApplied(club, player.Id) && !joinLimiter.TryAcquire(player.Id))
		{
			session.Send(new JoinClubMsg { ClubId = request.ClubId, UserId = player.Id });
			return;
		}
		if (club.Join == JoinSwitch.JoinOn)
		{
			World.Clubs.Join(club, player);
			return;
		}

		var isNew = !Clubs.HasApplied(club, player.Id);
		var applied = !isNew || World.Clubs.All.Count(c => Clubs.HasApplied(c, player.Id)) < World.Clubs.Rules.MaxApplications;
		if (isNew && applied)
			World.Clubs.AddApplication(club, player);
		session.Send(new JoinClubMsg { Succeeded = applied, ClubId = club.Id, ClubName = club.Name, UserId = player.Id });
	}
}
