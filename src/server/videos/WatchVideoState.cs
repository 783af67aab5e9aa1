using Zt4Proto;

namespace Server;

/// <summary>A video begins or ends, or the game loses or regains the focus.</summary>
sealed class WatchVideoState : Handler<StartWatchVideo>
{
	protected override void Handle(Session session, StartWatchVideo message)
	{
		if (message.PlayingVideo)
		{
			session.Videos.OnVideoStarted();
			World.DailyTasks.ExpectReport(session.Player, DailyTaskType.DailyTaskAds);
		}
		else
			session.Videos.OnVideoEnded();
	}
}
