using Zt4Proto;

namespace Server;

/// <summary>Redeems an ad ticket, which lets the player skip a video and still get its reward.</summary>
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
