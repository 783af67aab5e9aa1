using Zt4Proto;

namespace Server;

/// <summary>The game sees that a printed number is over.</summary>
sealed class RefreshExpiredNumber : Handler<RefreshExpiredNumberMsg>
{
	/// <summary>Seconds by which the game's clock may run ahead of ours. Answered too early, it would ask at once again.</summary>
	const double ClockDifference = 2;

	protected override void Handle(Session session, RefreshExpiredNumberMsg request) => World.Scheduler.After(ClockDifference, () =>
	{
		session.Send(new RefreshExpiredNumberMsg { ErrCode = World.Expiry.TakeOffExpired(session) ? 0 : 1 });
	});
}
