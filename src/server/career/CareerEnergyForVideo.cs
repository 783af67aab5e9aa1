/*
 * Tries to exchange a video for career energy, then reports the resulting state, which also
 * answers a refused request.
 */
using Zt4Proto;

namespace Server;

sealed class CareerEnergyForVideo : Handler<PveRecoverEnergyByAdsMsg>
{
	protected override void Handle(Session session, PveRecoverEnergyByAdsMsg request)
	{
		var taken = World.Careers.GiveEnergyForVideo(session);
		var career = session.Player.Career;
		session.Send(new PveRecoverEnergyByAdsMsg
		{
			Enery = career.Energy,
			AdsRecoverCnt = taken,
			LastAdsRecoverTime = career.LastVideoAt,
		});
	}
}
