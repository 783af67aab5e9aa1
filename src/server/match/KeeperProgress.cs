using Zt4Proto;

namespace Server;

/// <summary>How far the keeper's game is. It also shows whether his clock goes as fast as all others.</summary>
sealed class KeeperProgress() : MatchCommand<KeeperProgressMsg>(Giver.Keeper, Pace)
{
	/// <summary>A game sends ten a second. After a line has stood still many come at once; the next one makes up for those that are left out.</summary>
	public static readonly Pace Pace = new(AtOnce: 30, Seconds: 1 / 15.0);

	protected override bool Accept(Match match, Side side, KeeperProgressMsg report)
	{
		side.Frame = report.FrameId;
		if (match.HasShot)
		{
			match.Flight ??= (World.Milliseconds, report.FrameId);
			var (since, first) = match.Flight.Value;
			side.Behind = (World.Milliseconds - since) / 1000.0 - ((double)report.FrameId - first) / Match.FrameRate;
		}
		return true;
	}
}
