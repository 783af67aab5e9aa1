using Zt4Proto;

namespace Server;

sealed class CancelChallenge : Handler<CancelChallengeMsg>
{
	/// <summary>As for the search itself.</summary>
	public override bool Frequent => true;

	protected override void Handle(Session session, CancelChallengeMsg request)
	{
		if (World.Matches.StopWaiting(session.PlayerId))
			return;

		// If a match was formed in the same moment, its start is already on the way and ends the waiting.
		if (World.Matchmaker.Cancel(session.PlayerId, request.Default) || World.Matches.Of(session.PlayerId) == null)
			session.Send(new ChallengeCanceledMsg());
	}
}
