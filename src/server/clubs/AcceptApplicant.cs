using Zt4Proto;

namespace Server;

sealed class AcceptApplicant : ClubHandler<JoinClubPassMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, JoinClubPassMsg request)
	{
		var isAllowed = job is ClubJobPos.Cdr or ClubJobPos.ViceCdr;
		var joins = isAllowed && Clubs.HasApplied(club, request.UserId) && World.FindAnyone(request.UserId) is { } player
			&& World.Clubs.Of(player) == null && club.Members.Count < World.Clubs.Rules.MaxMembers ? player : null;
		if (isAllowed)
			Clubs.RemoveRequest(club, request.UserId);
		if (joins != null)
			World.Clubs.Join(club, joins);
		session.Send(new JoinClubPassMsg { UserId = request.UserId, Succeeded = joins != null });
	}
}
