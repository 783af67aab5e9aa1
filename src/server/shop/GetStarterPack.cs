using Zt4Proto;

namespace Server;

sealed class GetStarterPack : Handler<OpenStartPack>
{
	protected override void Handle(Session session, OpenStartPack ask) => session.Send(World.GiftBags.StarterPack(session.Player));
}
