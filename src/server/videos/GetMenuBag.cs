/*
 * Answers with the hub's gift bag, which Bonuses.Bag draws first if necessary.
 */
using Zt4Proto;

namespace Server;

sealed class GetMenuBag : Handler<BagReward>
{
	protected override void Handle(Session session, BagReward request) => session.Send(World.Bonuses.Bag(session.Player));
}
