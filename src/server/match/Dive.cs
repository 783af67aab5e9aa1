using Zt4Proto;

namespace Server;

/// <summary>It counts from now on: a dive into frames that his game has left behind would come after the ball.</summary>
sealed class Dive : RoundRelay<SyncGKeepingCmdMsg>
{
	protected override Side Sender(Match match) => match.Keeper;

	protected override void Handle(Match match, Side side, SyncGKeepingCmdMsg dive)
	{
		if (dive.FrameId < side.Frame || !KeeperLimits.Allow(dive.KeepParams))
			return;
		if (side == match.Keeper)
			side.Deeds.HasDived = true;
		base.Handle(match, side, dive);
	}
}
