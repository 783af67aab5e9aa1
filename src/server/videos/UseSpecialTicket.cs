using Zt4Proto;

namespace Server;

/// <summary>Redeems a special ticket, which lets the player skip one kind of video and still get its reward.</summary>
sealed class UseSpecialTicket : Handler<ConsumeSpecialAdTicketMsg>
{
	protected override void Handle(Session session, ConsumeSpecialAdTicketMsg request)
	{
		var player = session.Player;
		var held = player.SpecialTickets.GetValueOrDefault(request.Type);
		if (held > 0)
		{
			player.SpecialTickets[request.Type] = held - 1;
			session.Videos.AddTicket((SpecialTicket)request.Type);
		}
		if (held != 0)
			World.DailyTasks.ExpectReport(player, DailyTaskType.DailyTaskAds);
		session.Send(ClientSync.SpecialTickets(player));
	}
}
