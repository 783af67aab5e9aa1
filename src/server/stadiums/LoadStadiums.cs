using Zt4Proto;

namespace Server;

/// <summary>Sends the list of stadiums when the hub opens. If the player has unlocked a new one, the client shows an animation.</summary>
sealed class LoadStadiums : Handler<LoadStadiumsMsg>
{
	protected override void Handle(Session session, LoadStadiumsMsg request) => session.Send(World.ClientSync.Stadiums(session.Player));
}
