using Zt4Proto;

namespace Server;

/// <summary>Without an answer the game never asks again, and energy never comes back.</summary>
sealed class RefreshCareerEnergy : Handler<PveRefreshEnergyMsg>
{
	protected override void Handle(Session session, PveRefreshEnergyMsg request)
	{
		World.Careers.Refresh(session.Player);
		var career = session.Player.Career;
		session.Send(new PveRefreshEnergyMsg { Enery = career.Energy, EnergyRecoverStartTime = career.EnergyAt });
	}
}
