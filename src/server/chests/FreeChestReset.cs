using Zt4Proto;

namespace Server;

/// <summary>Tells the client at what time the player gets new free chests.</summary>
sealed class FreeChestReset : Handler<ResetMsg>
{
	protected override void Handle(Session session, ResetMsg request) =>
		session.Send(new ResetMsg { Type = ResetMsg.Types.Type.FreeChest, ResetTime = World.NextMidnight });
}
