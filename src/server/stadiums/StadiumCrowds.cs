using Zt4Proto;

namespace Server;

/// <summary>How many people are where, by the stadium that each of them looks at.</summary>
sealed class StadiumCrowds : Handler<StadiumsPlayerCountMsg>
{
	protected override void Handle(Session session, StadiumsPlayerCountMsg ask)
	{
		session.LooksAt = (int)Math.Clamp(ask.SelectedStadiumId, 1, (uint)World.Catalogues.Stadiums.Count);
		var counts = new int[World.Catalogues.Stadiums.Count];
		foreach (var online in World.Online.Values)
			counts[online.LooksAt - 1]++;
		session.Send(new StadiumsPlayerCountMsg { PlayerCount = { counts } });
	}
}
