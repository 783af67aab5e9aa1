using Zt4Proto;

namespace Server;

/// <summary>
/// Answers requests to open a stored chest with an empty reply. Players never own closed chests, because each chest is opened when they
/// get it.
/// </summary>
sealed class OpenOwnedChest : Handler<OpenChestMsg>
{
	protected override void Handle(Session session, OpenChestMsg request) => session.Send(new OpenChestMsg { Id = request.Id, Pos = request.Pos });
}
