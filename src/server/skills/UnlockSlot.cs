using Zt4Proto;

namespace Server;

/// <summary>Tells the client whether a skill slot is unlocked. The slots themselves are unlocked together with new stadiums.</summary>
sealed class UnlockSlot : Handler<UnlockGrooveMsg>
{
	protected override void Handle(Session session, UnlockGrooveMsg request) => session.Send(new UnlockGrooveMsg
	{
		GroovePos = request.GroovePos,
		Succeeded = session.Player.Slots.Any(s => s.GroovePos == request.GroovePos && s.GrooveState == GrooveState.Opened),
	});
}
