/*
 * Tries to replace a task and sends the outcome.
 */
using Zt4Proto;

namespace Server;

sealed class SwapTask : Handler<ChangeTask>
{
	protected override void Handle(Session session, ChangeTask request)
	{
		session.Send(new ChangeTask
		{
			ChangedIndex = request.ChangedIndex,
			IsFree = request.IsFree,
			Success = World.Tasks.Replace(session, request.ChangedIndex, request.IsFree),
		});
		// Sent even if Replace refused; after a success it already contains the new task.
		session.Send(World.Tasks.PlayerTasks(session.Player));
	}
}
