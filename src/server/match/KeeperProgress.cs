using Zt4Proto;

namespace Server;

/// <summary>Forwards the frame that the keeper's client has reached to the shooter's client, so that both stay synchronized.</summary>
sealed class KeeperProgress() : MatchCommand<KeeperProgressMsg>(CommandSender.Keeper, Pace)
{
	/// <summary>Some of these reports can be dropped, because each one replaces the last one.</summary>
	public static readonly RateLimit Pace = new(Burst: 30, Interval: 1 / 15.0);

	protected override bool Accept(Match match, Side side, KeeperProgressMsg report) => match.AcceptProgress(report);

	protected override void Apply(Match match, Side side, KeeperProgressMsg report) => match.SendProgress();
}
