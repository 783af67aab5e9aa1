using Zt4Proto;

namespace Server;

/// <summary>Spends a ticket that replaces one kind of video.</summary>
sealed class UseSpecialTicket : Handler<ConsumeSpecialAdTicketMsg>
{
	protected override void Handle(Session session, ConsumeSpecialAdTicketMsg ask)
	{
		var player = session.Player;
		if (player.SpecialTickets.GetValueOrDefault(ask.Type) is not 0 and var held)
		{
			if (held > 0)
				player.SpecialTickets[ask.Type] = held - 1;
			session.Videos.AddTicket();
			World.DailyTasks.Allow(player, DailyTaskType.DailyTaskAds);
		}
		session.Send(Welcome.SpecialTickets(player));
	}
}
