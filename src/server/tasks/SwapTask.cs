using Zt4Proto;

namespace Server;

sealed class SwapTask : Handler<ChangeTask>
{
	protected override void Handle(Session session, ChangeTask ask)
	{
		session.Send(new ChangeTask { ChangedIndex = ask.ChangedIndex, IsFree = ask.IsFree, Success = World.Tasks.Replace(session, ask.ChangedIndex, ask.IsFree) });
		session.Send(World.Tasks.PlayerTasks(session.Player));
	}
}
