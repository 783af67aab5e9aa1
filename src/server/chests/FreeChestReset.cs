using Zt4Proto;

namespace Server;

/// <summary>The game's day has ended. Without an answer it would ask again each second.</summary>
sealed class FreeChestReset : Handler<ResetMsg>
{
	protected override void Handle(Session session, ResetMsg request) =>
		session.Send(new ResetMsg { Type = ResetMsg.Types.Type.FreeChest, ResetTime = World.NextMidnight });
}
