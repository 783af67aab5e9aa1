using Zt4Proto;

namespace Server;

/// <summary>
/// Answers requests for closed chests with an empty reply. Players never own closed chests, because each chest is opened when they get
/// it.
/// </summary>
sealed class GainOwnedChest : Handler<GainChestMsg>
{
	protected override void Handle(Session session, GainChestMsg request) => session.Send(new GainChestMsg { Id = request.Id, Pos = request.Pos });
}
