using Zt4Proto;

namespace Server;

/// <summary>Called when the client notices that a costume part has expired and can't be renewed.</summary>
sealed class RefreshExpiredCostume : Handler<RefreshExpiredCostumeMsg>
{
	/// <summary>
	/// How far the client's clock may be ahead of the server's, in seconds. Wait this long before checking which costume parts have
	/// expired.
	/// </summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredCostumeMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		World.Expiry.TakeOffExpired(session);
		session.Send(new RefreshExpiredCostumeMsg { ErrCode = World.Expiry.DeleteExpired(session) ? 0 : 1 });
	});
}
