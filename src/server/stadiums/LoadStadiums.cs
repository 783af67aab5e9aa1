using Zt4Proto;

namespace Server;

/// <summary>Sends the stadiums when the hub opens. The client then celebrates newly unlocked ones.</summary>
sealed class LoadStadiums : Handler<LoadStadiumsMsg>
{
	protected override void Handle(Session session, LoadStadiumsMsg request) => session.Send(World.ClientSync.Stadiums(session.Player));
}
