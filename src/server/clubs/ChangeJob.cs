using Zt4Proto;

namespace Server;

/// <summary>The president names vices, or hands over, but to no robot, and becomes a member himself.</summary>
sealed class ChangeJob : ClubHandler<ClubChangeJobPos>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, ClubChangeJobPos ask)
	{
		var target = Clubs.Member(club, ask.UserId);
		if (job != ClubJobPos.Cdr || target == null || target.Player == session.PlayerId || !Enum.IsDefined(ask.JobPos) || ask.JobPos == ClubJobPos.NoJobPos
			|| ask.JobPos == ClubJobPos.Cdr && World.Robots.IsPermanent(target.Player)
			|| ask.JobPos == ClubJobPos.ViceCdr && club.Members.Count(m => m.Job == ClubJobPos.ViceCdr) >= World.Clubs.Rules.MaxVicePresidents)
		{
			session.Send(new ClubChangeJobPos { UserId = ask.UserId, JobPos = target?.Job ?? ClubJobPos.NoJobPos });
			return;
		}

		if (ask.JobPos == ClubJobPos.Cdr)
			Clubs.Member(club, session.PlayerId)!.Job = ClubJobPos.NormalMember;
		World.Clubs.GiveJob(club, session.Player, target, ask.JobPos);

		// No list changes without it.
		session.Send(World.Clubs.OwnClubData(session.Player));
	}
}
