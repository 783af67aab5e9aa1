using Zt4Proto;

namespace Server;

sealed class TakeAdReward : Handler<AdsReward>
{
	protected override void Handle(Session session, AdsReward ask)
	{
		var answer = World.AdOffers.Take(session, ask.AdsId, ask.Params);
		if (ask.AdsId is AdOffers.DoubleWin or AdOffers.UndoDefeat)
			session.Send(new LeaguePointsChangedMsg { Points = World.Leagues.WeekPoints(session.Player) });
		session.Send(answer);
	}
}
