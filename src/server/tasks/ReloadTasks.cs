using Zt4Proto;

namespace Server;

/// <summary>A slot's waiting time is over.</summary>
sealed class ReloadTasks : Handler<ReloadTaskMsg>
{
	protected override void Handle(Session session, ReloadTaskMsg request) => session.Send(World.Tasks.PlayerTasks(session.Player));
}
