using Zt4Proto;

namespace Server;

/// <summary>How far the keeper's game is.</summary>
sealed class KeeperProgress() : MatchCommand<KeeperProgressMsg>(CommandSender.Keeper, Pace)
{
	/// <summary>A game sends ten a second. After a line has stood still many come at once; the next one makes up for those that are left out.</summary>
	public static readonly RateLimit Pace = new(Burst: 30, Interval: 1 / 15.0);

	protected override bool Accept(Match match, Side side, KeeperProgressMsg report) => match.AcceptProgress(report);

	protected override void Apply(Match match, Side side, KeeperProgressMsg report) => match.SendProgress();
}
