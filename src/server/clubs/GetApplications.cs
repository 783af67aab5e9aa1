/*
 * Sends the club's pending membership applications, but only to its president or a vice-president;
 * other members get no response.
 */
using Zt4Proto;

namespace Server;

sealed class GetApplications : ClubHandler<AllJoinClubRequestsMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, AllJoinClubRequestsMsg request)
	{
		if (job is ClubJobPos.Cdr or ClubJobPos.ViceCdr)
			session.Send(new AllJoinClubRequestsMsg { Requests = { club.Requests } });
	}
}
