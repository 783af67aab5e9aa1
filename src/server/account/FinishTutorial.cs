/*
 * Marks the tutorial as finished for the session's player, without replying.
 */
using Zt4Proto;

namespace Server;

sealed class FinishTutorial : Handler<BeginnerTutorialOver>
{
	protected override void Handle(Session session, BeginnerTutorialOver message) => session.Player.LessonOver = true;
}
