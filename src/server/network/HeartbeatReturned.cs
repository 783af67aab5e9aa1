using Zt4Proto;

namespace Server;

/// <summary>Ignores the client's reply to a heartbeat answer. Another answer would start an endless loop.</summary>
sealed class HeartbeatReturned : Handler<HeartBeatBack>
{
	public override bool BeforeLogin => true;

	public override bool Frequent => true;

	protected override void Handle(Session session, HeartBeatBack message)
	{
	}
}
