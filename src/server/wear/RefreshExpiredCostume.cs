using Zt4Proto;

namespace Server;

/// <summary>Called when the client notices that a costume part has expired and can't be renewed.</summary>
sealed class RefreshExpiredCostume : Handler<RefreshExpiredCostumeMsg>
{
	/// <summary>
	/// How long the server waits before it checks whether costume parts have expired, in seconds. If the client's clock is slightly fast,
	/// the client asks for this check too early.
	/// </summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredCostumeMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		World.Expiry.TakeOffExpired(session);
		session.Send(new RefreshExpiredCostumeMsg { ErrCode = World.Expiry.DeleteExpired(session) ? 0 : 1 });
	});
}
