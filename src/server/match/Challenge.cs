using Zt4Proto;

namespace Server;

/// <summary>Looks for an opponent. Every search ends with a match, a refusal or its cancelling, or the game would wait for ever.</summary>
sealed class Challenge : Handler<ChallengeMsg>
{
	protected override void Handle(Session session, ChallengeMsg ask)
	{
		if (World.Matches.Awaits(session.PlayerId))
			return;

		World.Matches.Leave(session);
		session.LeaveHub();
		var fee = World.Catalogues.Stadiums[session.Stadium].EntryFees;
		if (session.Stadium > session.Player.Stadium || session.AtStake && session.Player.Coins < fee)
			session.Send(new ChallengeFailMsg());
		else
			World.Matchmaker.Seek(session, session.Stadium, session.AtStake);
	}
}
