using Zt4Proto;

namespace Server;

/// <summary>Starts matchmaking. The client waits until the server sends a match, an error or the end of the search.</summary>
sealed class Challenge : Handler<ChallengeMsg>
{
	/// <summary>The request limit must not drop this message, because the client waits for the reply.</summary>
	public override bool Frequent => true;

	protected override void Handle(Session session, ChallengeMsg request)
	{
		// The match may have started while the player was changing their search. The client is about to receive it.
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
