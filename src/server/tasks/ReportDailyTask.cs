using Zt4Proto;

namespace Server;

/// <summary>Counts watched videos and opened chests for the daily tasks when the client reports them.</summary>
sealed class ReportDailyTask : Handler<CompleteDailyTaskMsg>
{
	protected override void Handle(Session session, CompleteDailyTaskMsg message)
	{
		if (message.Type is DailyTaskType.DailyTaskAds or DailyTaskType.DailyTaskChest)
			World.DailyTasks.Report(session.Player, message.Type);
	}
}
