/*
 * Gives a cycle pack as unpaid and answers with the requested pack ID.
 */
using Zt4Proto;

namespace Server;

sealed class TakeFreePack : Handler<BuyIapPackMsg>
{
	protected override void Handle(Session session, BuyIapPackMsg request)
	{
		World.CyclePacks.Give(session, request.PackId, isPaid: false);
		session.Send(new BuyIapPackMsg { PackId = request.PackId });
	}
}
