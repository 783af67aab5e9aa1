using Zt4Proto;

namespace Server;

/// <summary>Sends the list of stadiums when the player opens the hub.</summary>
sealed class LoadStadiums : Handler<LoadStadiumsMsg>
{
	protected override void Handle(Session session, LoadStadiumsMsg request) => session.Send(World.ClientSync.Stadiums(session.Player));
}
