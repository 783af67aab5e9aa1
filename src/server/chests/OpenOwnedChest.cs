using Zt4Proto;

namespace Server;

/// <summary>Sends an empty reply, because players never own unopened chests.</summary>
sealed class OpenOwnedChest : Handler<OpenChestMsg>
{
	protected override void Handle(Session session, OpenChestMsg request) => session.Send(new OpenChestMsg { Id = request.Id, Pos = request.Pos });
}
