using Zt4Proto;

namespace Server;

/// <summary>
/// Sends the time of the next reset when the client's day has ended. Always reply, or the client will ask again every second.
/// </summary>
sealed class FreeChestReset : Handler<ResetMsg>
{
	protected override void Handle(Session session, ResetMsg request) =>
		session.Send(new ResetMsg { Type = ResetMsg.Types.Type.FreeChest, ResetTime = World.NextMidnight });
}
