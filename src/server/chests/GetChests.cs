/*
 * Answers a ChestRecordMsg with the player's chest message, as built by World.ClientSync.
 */
using Zt4Proto;

namespace Server;

sealed class GetChests : Handler<ChestRecordMsg>
{
	protected override void Handle(Session session, ChestRecordMsg request) => session.Send(World.ClientSync.Chests(session.Player));
}
