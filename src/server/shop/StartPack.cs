/*
 * Answers OpenStartPack with what GiftBags returns for this player.
 */
using Zt4Proto;

namespace Server;

sealed class StartPack : Handler<OpenStartPack>
{
	protected override void Handle(Session session, OpenStartPack ask) => session.Send(World.GiftBags.Start(session.Player));
}
