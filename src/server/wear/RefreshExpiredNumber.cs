using Zt4Proto;

namespace Server;

/// <summary>Called when the client notices that a printed jersey number has expired.</summary>
sealed class RefreshExpiredNumber : Handler<RefreshExpiredNumberMsg>
{
	/// <summary>
	/// How far the client's clock may be ahead of the server's, in seconds. Wait this long before checking which jersey numbers have
	/// expired.
	/// </summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredNumberMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		session.Send(new RefreshExpiredNumberMsg { ErrCode = World.Expiry.TakeOffExpired(session) ? 0 : 1 });
	});
}
