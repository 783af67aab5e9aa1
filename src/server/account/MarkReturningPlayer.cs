using Zt4Proto;

namespace Server;

/// <summary>Who has just registered had played on this device before.</summary>
sealed class MarkReturningPlayer : Handler<OldPlayerMsg>
{
	protected override void Handle(Session session, OldPlayerMsg message) => session.Player.Returned = true;
}
