/*
 * Reports to the match which side skipped the result, ignoring the message's contents.
 */
using Zt4Proto;

namespace Server;

sealed class ResultSeen : MatchHandler<SkipRoundResultAnimation>
{
	protected override void Handle(Match match, Side side, SkipRoundResultAnimation message) => match.OnResultSkipped(side);
}
