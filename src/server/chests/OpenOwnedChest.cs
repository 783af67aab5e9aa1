using Zt4Proto;

namespace Server;

/// <summary>Refuses every request to open a stored chest, because the server opens chests as soon as players receive them.</summary>
sealed class OpenOwnedChest : Handler<OpenChestMsg>
{
	protected override void Handle(Session session, OpenChestMsg request) => session.Send(new OpenChestMsg { Id = request.Id, Pos = request.Pos });
}
