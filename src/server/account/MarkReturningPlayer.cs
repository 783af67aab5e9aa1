using Zt4Proto;

namespace Server;

/// <summary>Notes that someone had already played the game on this device before the player registered.</summary>
sealed class MarkReturningPlayer : Handler<OldPlayerMsg>
{
	protected override void Handle(Session session, OldPlayerMsg message) => session.Player.Returned = true;
}
