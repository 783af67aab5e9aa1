/*
 * Lets a president or vice president admit an applicant if the applicant has no club and this club
 * has room.
 */
using Zt4Proto;

namespace Server;

sealed class AcceptApplicant : ClubHandler<JoinClubPassMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, JoinClubPassMsg request)
	{
		var isAllowed = job is ClubJobPos.Cdr or ClubJobPos.ViceCdr;
		var newMember = isAllowed && Clubs.HasApplied(club, request.UserId) && World.FindAnyone(request.UserId) is { } player
			&& World.Clubs.Of(player) == null && club.Members.Count < World.Clubs.Rules.MaxMembers ? player : null;
		// The request goes even if joining fails, but only after HasApplied has looked for it.
		if (isAllowed)
			Clubs.RemoveRequest(club, request.UserId);
		if (newMember != null)
			World.Clubs.Join(club, newMember);
		session.Send(new JoinClubPassMsg { UserId = request.UserId, Succeeded = newMember != null });
	}
}
