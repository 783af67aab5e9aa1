using Zt4Proto;

namespace Server;

/// <summary>Spends a ticket that replaces one kind of video.</summary>
sealed class UseSpecialTicket : Handler<ConsumeSpecialAdTicketMsg>
{
	protected override void Handle(Session session, ConsumeSpecialAdTicketMsg ask)
	{
		var player = session.Player;
		var held = player.SpecialTickets.GetValueOrDefault(ask.Type);
		if (held > 0)
		{
			player.SpecialTickets[ask.Type] = held - 1;
			session.Videos.AddTicket((SpecialTicket)ask.Type);
		}
		if (held != 0)
			World.DailyTasks.ExpectReport(player, DailyTaskType.DailyTaskAds);
		session.Send(ClientSync.SpecialTickets(player));
	}
}
