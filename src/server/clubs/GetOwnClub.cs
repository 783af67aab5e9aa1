/*
 * Sends the player's club data even if they have no club; the club's match group follows only for
 * members.
 */
using Zt4Proto;

namespace Server;

sealed class GetOwnClub : Handler<MyClubDataMsg>
{
	protected override void Handle(Session session, MyClubDataMsg request)
	{
		session.Send(World.Clubs.OwnClubData(session.Player));
		if (World.Clubs.Of(session.Player) is { } club)
			session.Send(World.ClubMatches.Group(club));
	}
}
