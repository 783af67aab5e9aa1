using Zt4Proto;

namespace Server;

/// <summary>
/// Notes that a client has finished the introduction of the two players. Clients that return to a match after a disconnect send this
/// message, too.
/// </summary>
sealed class IntroFinished : Handler<PlayerIntroFinishedMsg>
{
	public override bool Frequent => true;

	protected override void Handle(Session session, PlayerIntroFinishedMsg message)
	{
		if (World.Matches.Of(session.PlayerId) is { } match && match.Side(session.PlayerId) is { IsAway: false } side)
			match.Run(() => match.OnIntroductionFinished(side));
		else
			World.Matches.Resume(session.PlayerId);
	}
}
