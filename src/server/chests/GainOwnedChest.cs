using Zt4Proto;

namespace Server;

/// <summary>Sends an empty reply, because players never own unopened chests.</summary>
sealed class GainOwnedChest : Handler<GainChestMsg>
{
	protected override void Handle(Session session, GainChestMsg request) => session.Send(new GainChestMsg { Id = request.Id, Pos = request.Pos });
}
