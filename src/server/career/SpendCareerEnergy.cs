using Zt4Proto;

namespace Server;

sealed class SpendCareerEnergy : Handler<PveConsumeEnergyMsg>
{
	protected override void Handle(Session session, PveConsumeEnergyMsg request)
	{
		var career = session.Player.Career;

		// Always send the current career energy, because the client applies it even if the response reports an error.
		var code = World.Careers.Begin(session.Player) ? 0 : 1;
		session.Send(new PveConsumeEnergyMsg { ErrCode = code, Enery = career.Energy, EnergyRecoverStartTime = career.EnergyAt });
	}
}
