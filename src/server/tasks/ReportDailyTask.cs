using Zt4Proto;

namespace Server;

/// <summary>The game reports videos and opened chests; everything else the server counts.</summary>
sealed class ReportDailyTask : Handler<CompleteDailyTaskMsg>
{
	protected override void Handle(Session session, CompleteDailyTaskMsg message)
	{
		if (message.Type is DailyTaskType.DailyTaskAds or DailyTaskType.DailyTaskChest)
			World.DailyTasks.Report(session.Player, message.Type);
	}
}
