using Zt4Proto;

namespace Server;

/// <summary>Notes that a player's client has finished the introduction before the match.</summary>
sealed class IntroFinished : Handler<PlayerIntroFinishedMsg>
{
	public override bool IsFrequent => true;

	protected override void Handle(Session session, PlayerIntroFinishedMsg message)
	{
		if (World.Matches.Of(session.PlayerId) is { } match && match.Side(session.PlayerId) is { IsAbsent: false } side)
			match.Run(() => match.OnIntroductionFinished(side));
		else
			// Clients also send this message when they return to a match after a disconnect.
			World.Matches.Resume(session.PlayerId);
	}
}
