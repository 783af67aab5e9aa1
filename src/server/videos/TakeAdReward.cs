/*
 * Pays out a video reward through AdOffers.Take and sends an answer even if it was refused.
 */
using Zt4Proto;

namespace Server;

sealed class TakeAdReward : Handler<AdsReward>
{
	protected override void Handle(Session session, AdsReward request)
	{
		var answer = World.AdOffers.Take(session, request.AdsId, request.Params);
		// Take changes the league points for these two rewards.
		if (request.AdsId is AdOffers.DoubleWin or AdOffers.UndoDefeat)
			session.Send(new LeaguePointsChangedMsg { Points = World.Leagues.WeekPoints(session.Player) });
		session.Send(answer);
	}
}
