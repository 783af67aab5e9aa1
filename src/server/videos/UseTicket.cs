using Zt4Proto;

namespace Server;

/// <summary>Uses up an ad ticket, with which players can skip a video. The client requests the reward immediately afterwards.</summary>
sealed class UseTicket : Handler<ConsumePlayerGoodsMsg>
{
	protected override void Handle(Session session, ConsumePlayerGoodsMsg request)
	{
		var player = session.Player;
		if (player.AdTickets > 0)
		{
			player.AdTickets--;
			session.Videos.AddTicket();
			World.DailyTasks.ExpectReport(player, DailyTaskType.DailyTaskAds);
		}
		session.Send(ClientSync.Goods(player));
	}
}
