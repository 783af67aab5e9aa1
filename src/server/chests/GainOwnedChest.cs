using Zt4Proto;

namespace Server;

/// <summary>Nobody owns closed chests here: every chest is opened when it is given.</summary>
sealed class GainOwnedChest : Handler<GainChestMsg>
{
	protected override void Handle(Session session, GainChestMsg request) => session.Send(new GainChestMsg { Id = request.Id, Pos = request.Pos });
}
