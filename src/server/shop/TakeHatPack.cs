/*
 * Passes the request to the hat pack and sends its answer.
 */
using Zt4Proto;

namespace Server;

sealed class TakeHatPack : Handler<GetHatPack>
{
	protected override void Handle(Session session, GetHatPack request) => session.Send(World.HatPack.Take(session));
}
