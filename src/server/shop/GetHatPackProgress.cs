/*
 * Counts today as a login day if needed, then sends the progress.
 */
using Zt4Proto;

namespace Server;

sealed class GetHatPackProgress : Handler<HatPackGetRecord>
{
	protected override void Handle(Session session, HatPackGetRecord request) => session.Send(World.HatPack.CountLoginDay(session.Player));
}
