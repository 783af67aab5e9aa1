using Zt4Proto;

namespace Server;

/// <summary>Refuses every request to collect an unopened chest, because the server opens chests as soon as players receive them.</summary>
sealed class GainOwnedChest : Handler<GainChestMsg>
{
	protected override void Handle(Session session, GainChestMsg request) => session.Send(new GainChestMsg { Id = request.Id, Pos = request.Pos });
}
