using Zt4Proto;

namespace Server;

sealed class IntroFinished : MatchHandler<PlayerIntroFinishedMsg>
{
	protected override void Handle(Match match, Side side, PlayerIntroFinishedMsg message) => match.Introduced(side);
}
