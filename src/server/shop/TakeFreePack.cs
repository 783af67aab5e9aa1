using Zt4Proto;

namespace Server;

sealed class TakeFreePack : Handler<BuyIapPackMsg>
{
	protected override void Handle(Session session, BuyIapPackMsg ask)
	{
		World.CyclePacks.Give(session, ask.PackId, isPaid: false);
		session.Send(new BuyIapPackMsg { PackId = ask.PackId });
	}
}
