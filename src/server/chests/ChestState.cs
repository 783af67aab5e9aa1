/*
 * Answers a ChestRecordMsg with the player's chest message, as built by World.Welcome.
 */
using Zt4Proto;

namespace Server;

sealed class ChestState : Handler<ChestRecordMsg>
{
	protected override void Handle(Session session, ChestRecordMsg ask) => session.Send(World.Welcome.Chests(session.Player));
}
