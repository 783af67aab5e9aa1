/*
 * Sends the starter pack; asking can start its limited sale period.
 */
using Zt4Proto;

namespace Server;

sealed class GetStarterPack : Handler<OpenStartPack>
{
	protected override void Handle(Session session, OpenStartPack request) => session.Send(World.GiftBags.StarterPack(session.Player));
}
