using Zt4Proto;

namespace Server;

/// <summary>Looks for an opponent. Every search ends with a match, a refusal or its cancelling, or the game would wait for ever.</summary>
sealed class Challenge : Handler<ChallengeMsg>
{
	/// <summary>The game waits until it hears something, however much it has asked for in the same second.</summary>
	public override bool Frequent => true;

	protected override void Handle(Session session, ChallengeMsg request)
	{
		// It waits for him, or was formed when he changed his mind about whom he wants to meet: its start is already on the way.
		if (World.Matches.Of(session.PlayerId) != null)
			return;

		session.LeaveHub();
		World.Energy.Refresh(session.Player);
		var fee = World.Catalogues.Stadiums[session.Stadium].EntryFees;
		if (session.Stadium > session.Player.Stadium || session.Player.Energy > 0 && session.Player.Coins < fee)
			session.Send(new ChallengeFailMsg());
		else
			World.Matchmaker.Seek(session, request);
	}
}
