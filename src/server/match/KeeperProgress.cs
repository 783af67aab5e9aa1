using Zt4Proto;

namespace Server;

/// <summary>Receives the logic frame that the keeper's client has reached. The shooter's client never runs ahead of it.</summary>
sealed class KeeperProgress() : MatchCommand<KeeperProgressMsg>(CommandSender.Keeper, Pace)
{
	/// <summary>
	/// Clients send ten reports per second. After a network delay, many arrive at the same time. Some can be dropped, because each report
	/// replaces the last one.
	/// </summary>
	public static readonly RateLimit Pace = new(Burst: 30, Interval: 1 / 15.0);

	protected override bool Accept(Match match, Side side, KeeperProgressMsg report) => match.AcceptProgress(report);

	protected override void Apply(Match match, Side side, KeeperProgressMsg report) => match.SendProgress();
}
