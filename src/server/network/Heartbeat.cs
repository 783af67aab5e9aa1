/*
 * Answers heartbeats, the one message that GameServer still handles on a replaced session.
 */
using Zt4Proto;

namespace Server;

sealed class Heartbeat : Handler<HeartBeat>
{
	public override bool BeforeLogin => true;

	public override bool IsFrequent => true;

	protected override void Handle(Session session, HeartBeat message) => session.Send(new HeartBeatBack());
}
