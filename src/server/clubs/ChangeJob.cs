using Zt4Proto;

namespace Server;

/// <summary>Lets a club's president promote or demote a member, or make them the new president.</summary>
sealed class ChangeJob : ClubHandler<ClubChangeJobPos>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, ClubChangeJobPos request)
	{
		var target = Clubs.Member(club, request.UserId);
		if (job != ClubJobPos.Cdr || target == null || target.Player == session.PlayerId
			|| !Enum.IsDefined(request.JobPos) || request.JobPos == ClubJobPos.NoJobPos
			|| request.JobPos == ClubJobPos.Cdr && World.Robots.IsPermanent(target.Player)
			|| request.JobPos == ClubJobPos.ViceCdr && club.Members.Count(m => m.Job == ClubJobPos.ViceCdr) >= World.Clubs.Rules.MaxVicePresidents)
		{
			session.Send(new ClubChangeJobPos { UserId = request.UserId, JobPos = target?.Job ?? ClubJobPos.NoJobPos });
			return;
		}

		if (request.JobPos == ClubJobPos.Cdr)
			Clubs.Member(club, session.PlayerId)!.Job = ClubJobPos.NormalMember;
		World.Clubs.GiveJob(club, session.Player, target, request.JobPos);

		// Update the president's own club data, because they may have just handed over the club.
		session.Send(World.Clubs.OwnClubData(session.Player));
	}
}
