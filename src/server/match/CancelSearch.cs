using Zt4Proto;

namespace Server;

/// <summary>Cancels the player's matchmaking search. If they aren't searching, declines the invitation on their screen.</summary>
sealed class CancelSearch : Handler<CancelChallengeMsg>
{
	/// <summary>Exempt this message from the request limit, because the client waits for the response.</summary>
	public override bool IsFrequent => true;

	protected override void Handle(Session session, CancelChallengeMsg request)
	{
		if (World.Matches.StopWaiting(session.PlayerId))
			return;

		// If the search has just found an opponent, don't confirm the cancellation, because the match has already started.
		if (World.Matchmaker.Cancel(session.PlayerId, request.Default) || World.Matches.Of(session.PlayerId) == null)
			session.Send(new ChallengeCanceledMsg());
	}
}
