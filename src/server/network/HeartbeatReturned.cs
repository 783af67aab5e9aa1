using Zt4Proto;

namespace Server;

/// <summary>The game returns each answer once. It must not be answered again, or it would circle for ever.</summary>
sealed class HeartbeatReturned : Handler<HeartBeatBack>
{
	public override bool BeforeLogin => true;

	public override bool Frequent => true;

	protected override void Handle(Session session, HeartBeatBack message)
	{
	}
}
