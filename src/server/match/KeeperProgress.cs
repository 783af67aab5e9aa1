using Zt4Proto;

namespace Server;

/// <summary>How far the keeper's game is. It also shows whether his clock goes as fast as all others.</summary>
sealed class KeeperProgress : RoundRelay<KeeperProgressMsg>
{
	const double FrameRate = 30;

	protected override Side Sender(Match match) => match.Keeper;

	protected override void Handle(Match match, Side side, KeeperProgressMsg report)
	{
		if (side == match.Keeper && match.IsRoundOpen)
		{
			side.Frame = report.FrameId;
			if (match.HasShot)
			{
				match.Flight ??= (World.Milliseconds, report.FrameId);
				var (since, first) = match.Flight.Value;
				side.Behind = (World.Milliseconds - since) / 1000.0 - ((double)report.FrameId - first) / FrameRate;
			}
		}
		base.Handle(match, side, report);
	}
}
