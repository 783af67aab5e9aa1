using Zt4Proto;

namespace Server;

/// <summary>Ends the player's search. A player who isn't searching declines an invitation instead.</summary>
sealed class CancelChallenge : Handler<CancelChallengeMsg>
{
	/// <summary>The request limit must not drop this message, because the client waits for the reply.</summary>
	public override bool Frequent => true;

	protected override void Handle(Session session, CancelChallengeMsg request)
	{
		if (World.Matches.StopWaiting(session.PlayerId))
			return;

		// If a match has just started, the client receives it instead of this answer.
		if (World.Matchmaker.Cancel(session.PlayerId, request.Default) || World.Matches.Of(session.PlayerId) == null)
			session.Send(new ChallengeCanceledMsg());
	}
}
