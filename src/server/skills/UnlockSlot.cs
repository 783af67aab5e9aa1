using Zt4Proto;

namespace Server;

/// <summary>Stadiums open the slots; the question only finds out whether this one is open.</summary>
sealed class UnlockSlot : Handler<UnlockGrooveMsg>
{
	protected override void Handle(Session session, UnlockGrooveMsg request) => session.Send(new UnlockGrooveMsg
	{
		GroovePos = request.GroovePos,
		Succeeded = session.Player.Slots.Any(s => s.GroovePos == request.GroovePos && s.GrooveState == GrooveState.Opened),
	});
}
