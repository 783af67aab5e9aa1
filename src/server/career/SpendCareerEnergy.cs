using Zt4Proto;

namespace Server;

sealed class SpendCareerEnergy : Handler<PveConsumeEnergyMsg>
{
	protected override void Handle(Session session, PveConsumeEnergyMsg request)
	{
		var career = session.Player.Career;

		// The response must contain the current career energy, even if the player has none left to spend. Otherwise, the client would show
		// a wrong value.
		var code = World.Careers.StartLevel(session.Player) ? 0 : 1;
		session.Send(new PveConsumeEnergyMsg { ErrCode = code, Enery = career.Energy, EnergyRecoverStartTime = career.EnergyRefillStart });
	}
}
