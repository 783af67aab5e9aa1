using Zt4Proto;

namespace Server;

/// <summary>The hub opens. A stadium that the player has not seen open yet is celebrated there, once.</summary>
sealed class LoadStadiums : Handler<LoadStadiumsMsg>
{
	protected override void Handle(Session session, LoadStadiumsMsg ask)
	{
		var player = session.Player;
		session.Send(World.Welcome.Stadiums(player, player.StadiumShown));
		player.StadiumShown = player.Stadium;
	}
}
