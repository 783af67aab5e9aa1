/*
 * Sends a club's record and its members; if no club has the requested id, the handler sends
 * nothing.
 */
using Zt4Proto;

namespace Server;

sealed class OtherClub : Handler<OtherClubDataMsg>
{
	protected override void Handle(Session session, OtherClubDataMsg ask)
	{
		if (World.Clubs.Find(ask.ClubId) is { } club)
			session.Send(new OtherClubDataMsg { ClubId = club.Id, Club = World.Clubs.Record(club), Members = { World.Clubs.Members(club) } });
	}
}
