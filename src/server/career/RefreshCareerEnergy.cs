using Zt4Proto;

namespace Server;

/// <summary>Sends the player's career energy to the client. Always respond, because the client doesn't repeat the request.</summary>
sealed class RefreshCareerEnergy : Handler<PveRefreshEnergyMsg>
{
	protected override void Handle(Session session, PveRefreshEnergyMsg request)
	{
		World.Careers.Refresh(session.Player);
		var career = session.Player.Career;
		session.Send(new PveRefreshEnergyMsg { Enery = career.Energy, EnergyRecoverStartTime = career.EnergyRefillStart });
	}
}
