using Zt4Proto;

namespace Server;

/// <summary>The game sees that a part is over which cannot be renewed.</summary>
sealed class RefreshExpiredCostume : Handler<RefreshExpiredCostumeMsg>
{
	/// <summary>Seconds by which the game's clock may run ahead of ours. Answered too early, it would ask at once again.</summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredCostumeMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		World.Expiry.TakeOffExpired(session);
		session.Send(new RefreshExpiredCostumeMsg { ErrCode = World.Expiry.DeleteExpired(session) ? 0 : 1 });
	});
}
