using Zt4Proto;

namespace Server;

/// <summary>Ignores the client's response to a heartbeat, because answering it would start an endless exchange.</summary>
sealed class HeartbeatReturned : Handler<HeartBeatBack>
{
	public override bool BeforeLogin => true;

	public override bool IsFrequent => true;

	protected override void Handle(Session session, HeartBeatBack message)
	{
	}
}
