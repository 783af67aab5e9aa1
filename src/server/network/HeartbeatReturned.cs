using Zt4Proto;

namespace Server;

/// <summary>
/// Ignores the client's reply to a heartbeat. If the server replied again, they would send messages to each other forever.
/// </summary>
sealed class HeartbeatReturned : Handler<HeartBeatBack>
{
	public override bool BeforeLogin => true;

	public override bool Frequent => true;

	protected override void Handle(Session session, HeartBeatBack message)
	{
	}
}
