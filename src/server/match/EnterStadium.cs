using Zt4Proto;

namespace Server;

/// <summary>Notes where the player is about to play, and whether he has the energy to play for anything.</summary>
sealed class EnterStadium : Handler<HandleStadiumsMsg>
{
	protected override void Handle(Session session, HandleStadiumsMsg told)
	{
		if (World.Matches.Awaits(session.PlayerId))
			return;

		World.Matches.Leave(session);
		World.Energy.Refresh(session.Player);
		session.Stadium = (int)Math.Clamp(told.StadiumId, 1, (uint)World.Catalogues.Stadiums.Count);
		session.AtStake = session.Player.Energy > 0;
	}
}
