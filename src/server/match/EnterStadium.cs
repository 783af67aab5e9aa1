using Zt4Proto;

namespace Server;

/// <summary>
/// Stores which stadium the player has chosen for their next match. This message also ends the player's current match, because the client
/// sends it when the player gives up.
/// </summary>
sealed class EnterStadium : Handler<HandleStadiumsMsg>
{
	protected override void Handle(Session session, HandleStadiumsMsg request)
	{
		if (World.Matches.IsReturning(session.PlayerId))
			return;

		World.Matches.Leave(session);
		session.Stadium = (int)Math.Clamp(request.StadiumId, 1, (uint)World.Catalogues.Stadiums.Count);
	}
}
