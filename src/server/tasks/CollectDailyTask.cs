using Zt4Proto;

namespace Server;

sealed class CollectDailyTask : Handler<CollectDailyTaskRewardMsg>
{
	protected override void Handle(Session session, CollectDailyTaskRewardMsg ask) => World.DailyTasks.Collect(session, ask.Type);
}
