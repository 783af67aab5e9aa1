using Zt4Proto;

namespace Server;

/// <summary>Sends the player's tasks when the cooldown for a new task is over.</summary>
sealed class ReloadTasks : Handler<ReloadTaskMsg>
{
	protected override void Handle(Session session, ReloadTaskMsg request) => session.Send(World.Tasks.PlayerTasks(session.Player));
}
