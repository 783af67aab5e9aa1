using Zt4Proto;

namespace Server;

/// <summary>Starts the matchmaking search for an opponent.</summary>
sealed class FindOpponent : Handler<ChallengeMsg>
{
	/// <summary>Exempt this message from the request limit, because the client waits for the response.</summary>
	public override bool IsFrequent => true;

	protected override void Handle(Session session, ChallengeMsg request)
	{
		// Don't search for an opponent if the player's match has already started.
		if (World.Matches.Of(session.PlayerId) != null)
			return;

		session.LeaveHub();
		World.Energy.Refresh(session.Player);
		var fee = World.Catalogues.Stadiums[session.Stadium].EntryFees;
		if (session.Stadium > session.Player.Stadium || session.Player.Energy > 0 && session.Player.Coins < fee)
			session.Send(new ChallengeFailMsg());
		else
			World.Matchmaker.StartSearch(session, request);
	}
}
