using Zt4Proto;

namespace Server;

/// <summary>Answers whether a skill slot is unlocked. Slots are unlocked automatically with new stadiums.</summary>
sealed class UnlockSlot : Handler<UnlockGrooveMsg>
{
	protected override void Handle(Session session, UnlockGrooveMsg request) => session.Send(new UnlockGrooveMsg
	{
		GroovePos = request.GroovePos,
		Succeeded = session.Player.Slots.Any(s => s.GroovePos == request.GroovePos && s.GrooveState == GrooveState.Opened),
	});
}
