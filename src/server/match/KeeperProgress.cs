using Zt4Proto;

namespace Server;

/// <summary>Tells the shooter's client which frame the keeper's client has reached, so that the two clients stay synchronized.</summary>
sealed class KeeperProgress() : MatchCommand<KeeperProgressMsg>(CommandSender.Keeper, ProgressLimit)
{
	/// <summary>
	/// Limits how often the server forwards progress reports between the two clients. Skipping one is harmless, because each report
	/// replaces the previous one.
	/// </summary>
	public static readonly RateLimit ProgressLimit = new(Burst: 30, Interval: 1 / 15.0);

	protected override bool TryAccept(Match match, Side side, KeeperProgressMsg report) => match.Round.Frames.AcceptProgress(report);

	protected override void Apply(Match match, Side side, KeeperProgressMsg report) => match.Round.Frames.SendProgress();
}
