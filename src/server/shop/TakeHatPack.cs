using Zt4Proto;

namespace Server;

sealed class TakeHatPack : Handler<GetHatPack>
{
	protected override void Handle(Session session, GetHatPack ask) => session.Send(World.HatPack.Take(session.Player));
}
