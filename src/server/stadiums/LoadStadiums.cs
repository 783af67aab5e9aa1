using Zt4Proto;

namespace Server;

/// <summary>The hub opens. A stadium that the player has not seen open yet is celebrated there.</summary>
sealed class LoadStadiums : Handler<LoadStadiumsMsg>
{
	protected override void Handle(Session session, LoadStadiumsMsg request) => session.Send(World.ClientSync.Stadiums(session.Player));
}
