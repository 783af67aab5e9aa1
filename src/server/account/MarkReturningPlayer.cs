using Zt4Proto;

namespace Server;

/// <summary>Notes that a new player had already played on this device before.</summary>
sealed class MarkReturningPlayer : Handler<OldPlayerMsg>
{
	protected override void Handle(Session session, OldPlayerMsg message) => session.Player.Returned = true;
}
