using Zt4Proto;

namespace Server;

/// <summary>How many people are where, by the stadium that each of them looks at.</summary>
sealed class CountPlayersInStadiums : Handler<StadiumsPlayerCountMsg>
{
	protected override void Handle(Session session, StadiumsPlayerCountMsg request)
	{
		session.ViewedStadium = (int)Math.Clamp(request.SelectedStadiumId, 1, (uint)World.Catalogues.Stadiums.Count);
		// The game looks at a new one as soon as it has been celebrated.
		session.Player.StadiumShown = Math.Max(session.Player.StadiumShown, Math.Min(session.ViewedStadium, session.Player.Stadium));
		var counts = new int[World.Catalogues.Stadiums.Count];
		foreach (var online in World.Online.Values)
			counts[online.ViewedStadium - 1]++;
		session.Send(new StadiumsPlayerCountMsg { PlayerCount = { counts } });
	}
}
