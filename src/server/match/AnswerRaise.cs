/*
 * Passes the player's yes or no to a raise on to match.Stakes.
 */
using Zt4Proto;

namespace Server;

sealed class AnswerRaise : MatchHandler<RaiseResultMsg>
{
	protected override void Handle(Match match, Side side, RaiseResultMsg answer) => match.Stakes.Answer(World, match, side, answer.Succeeded);
}
