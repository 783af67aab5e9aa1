using Zt4Proto;

namespace Server;

/// <summary>Brings the card of any player, or of a robot.</summary>
sealed class GetPlayerCard : Handler<PlayerDetailedInfoMsg>
{
	protected override void Handle(Session session, PlayerDetailedInfoMsg ask)
	{
		if (World.FindAnyone(ask.UserId) is { } player)
			session.Send(new PlayerDetailedInfoMsg { UserId = player.Id, Succeeded = true, DetailedInfo = World.PlayerCards.Of(player) });
	}
}
