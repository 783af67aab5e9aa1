using Zt4Proto;

namespace Server;

/// <summary>The players have been introduced. Who comes back into a match says it too, without having seen that again.</summary>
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
