using Zt4Proto;

namespace Server;

/// <summary>Nobody owns closed chests here: every chest is opened when it is given.</summary>
sealed class OpenOwnedChest : Handler<OpenChestMsg>
{
	protected override void Handle(Session session, OpenChestMsg request) => session.Send(new OpenChestMsg { Id = request.Id, Pos = request.Pos });
}
