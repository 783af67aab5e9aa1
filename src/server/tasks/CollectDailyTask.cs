/*
 * Passes the task type to DailyTasks.Collect, which ignores types out of range and otherwise sends
 * the replies.
 */
using Zt4Proto;

namespace Server;

sealed class CollectDailyTask : Handler<CollectDailyTaskRewardMsg>
{
	protected override void Handle(Session session, CollectDailyTaskRewardMsg request) => World.DailyTasks.Collect(session, request.Type);
}
