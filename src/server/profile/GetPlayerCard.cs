using Zt4Proto;

namespace Server;

/// <summary>Sends the player card of another player or a robot, which shows their public profile.</summary>
sealed class GetPlayerCard : Handler<PlayerDetailedInfoMsg>
{
	protected override void Handle(Session session, PlayerDetailedInfoMsg request)
	{
		if (World.FindAnyone(request.UserId) is { } player)
			session.Send(new PlayerDetailedInfoMsg { UserId = player.Id, Succeeded = true, DetailedInfo = World.PlayerCards.Of(player) });
	}
}
