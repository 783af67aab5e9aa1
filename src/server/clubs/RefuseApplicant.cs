/*
 * Drops a player's application if the president or a vice-president refuses it; requests from
 * others are ignored.
 */
using Zt4Proto;

namespace Server;

sealed class RefuseApplicant : ClubHandler<JoinClubDefuseMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, JoinClubDefuseMsg request)
	{
		if (job is ClubJobPos.Cdr or ClubJobPos.ViceCdr)
			Clubs.RemoveRequest(club, request.UserId);
	}
}
