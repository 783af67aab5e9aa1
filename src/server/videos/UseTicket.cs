using Zt4Proto;

namespace Server;

/// <summary>Spends a ticket in place of a video; the request for the reward follows at once.</summary>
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
