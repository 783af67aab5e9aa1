using Zt4Proto;

namespace Server;

/// <summary>Called when the client notices that a printed jersey number has expired.</summary>
sealed class RefreshExpiredNumber : Handler<RefreshExpiredNumberMsg>
{
	/// <summary>
	/// How long the server waits before it checks whether jersey numbers have expired, in seconds. If the client's clock is slightly fast,
	/// the client asks for this check too early.
	/// </summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredNumberMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		session.Send(new RefreshExpiredNumberMsg { ErrCode = World.Expiry.TakeOffExpired(session) ? 0 : 1 });
	});
}
