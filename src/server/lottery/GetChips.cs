/*
 * Replies with the player's current chip count; the client ignores the -1.
 */
using Zt4Proto;

namespace Server;

sealed class GetChips : Handler<PlayerChipInfo>
{
	protected override void Handle(Session session, PlayerChipInfo request) =>
		session.Send(new PlayerChipInfo { Count = session.Player.Chips, OtherFreeTimes = -1 });
}
