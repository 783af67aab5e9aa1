using Zt4Proto;

namespace Server;

/// <summary>Called when a video starts or ends, and when the client's window loses or regains the focus.</summary>
sealed class WatchVideoState : Handler<StartWatchVideo>
{
	protected override void Handle(Session session, StartWatchVideo message)
	{
		if (message.PlayingVideo)
		{
			session.Videos.OnVideoStarted(session.ShownOffersDay);
			World.DailyTasks.ExpectReport(session.Player, DailyTaskType.DailyTaskAds);
		}
		else
			session.Videos.OnVideoEnded();
	}
}
