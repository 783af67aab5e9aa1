using Zt4Proto;

namespace Server;

/// <summary>Sends the career energy. Always reply, because the client requests it only once and waits for the answer.</summary>
sealed class RefreshCareerEnergy : Handler<PveRefreshEnergyMsg>
{
	protected override void Handle(Session session, PveRefreshEnergyMsg request)
	{
		World.Careers.Refresh(session.Player);
		var career = session.Player.Career;
		session.Send(new PveRefreshEnergyMsg { Enery = career.Energy, EnergyRecoverStartTime = career.EnergyAt });
	}
}
