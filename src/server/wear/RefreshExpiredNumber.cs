using Zt4Proto;

namespace Server;

/// <summary>Called when the client notices that a printed jersey number has expired.</summary>
sealed class RefreshExpiredNumber : Handler<RefreshExpiredNumberMsg>
{
	/// <summary>Tolerance for differences between the client's and the server's clocks, in seconds.</summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredNumberMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		session.Send(new RefreshExpiredNumberMsg { ErrCode = World.Expiry.TakeOffExpired(session) ? 0 : 1 });
	});
}
