using Zt4Proto;

namespace Server;

sealed class SpendCareerEnergy : Handler<PveConsumeEnergyMsg>
{
	protected override void Handle(Session session, PveConsumeEnergyMsg request)
	{
		var career = session.Player.Career;

		// The client applies the energy in this reply even if the error code reports a failure.
		var code = World.Careers.Begin(session.Player) ? 0 : 1;
		session.Send(new PveConsumeEnergyMsg { ErrCode = code, Enery = career.Energy, EnergyRecoverStartTime = career.EnergyAt });
	}
}
