using Zt4Proto;

namespace Server;

/// <summary>Called when the client notices that a printed jersey number has expired.</summary>
sealed class RefreshExpiredNumber : Handler<RefreshExpiredNumberMsg>
{
	/// <summary>
	/// How far the client's clock may be ahead of the server's, in seconds. If the server replied before the number has expired by its own
	/// clock, the client would ask again immediately.
	/// </summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredNumberMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		session.Send(new RefreshExpiredNumberMsg { ErrCode = World.Expiry.TakeOffExpired(session) ? 0 : 1 });
	});
}
