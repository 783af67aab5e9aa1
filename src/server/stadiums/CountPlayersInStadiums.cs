using Zt4Proto;

namespace Server;

/// <summary>Sends how many online players have selected each stadium for their next match.</summary>
sealed class CountPlayersInStadiums : Handler<StadiumsPlayerCountMsg>
{
	protected override void Handle(Session session, StadiumsPlayerCountMsg request)
	{
		session.ViewedStadium = (int)Math.Clamp(request.SelectedStadiumId, 1, (uint)World.Catalogues.Stadiums.Count);
		// Remember that the client has presented this new stadium to the player, so that this only happens once.
		session.Player.StadiumShown = Math.Max(session.Player.StadiumShown, Math.Min(session.ViewedStadium, session.Player.Stadium));
		var counts = new int[World.Catalogues.Stadiums.Count];
		foreach (var online in World.Online.Values)
			counts[online.ViewedStadium - 1]++;
		session.Send(new StadiumsPlayerCountMsg { PlayerCount = { counts } });
	}
}
