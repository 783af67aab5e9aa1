using Zt4Proto;

namespace Server;

/// <summary>Sends the client a player card: the public profile of another player or a robot.</summary>
sealed class GetPlayerCard : Handler<PlayerDetailedInfoMsg>
{
	protected override void Handle(Session session, PlayerDetailedInfoMsg request)
	{
		if (World.FindAnyone(request.UserId) is { } player)
			session.Send(new PlayerDetailedInfoMsg { UserId = player.Id, Succeeded = true, DetailedInfo = World.PlayerCards.Of(player) });
	}
}
