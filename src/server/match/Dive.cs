using Zt4Proto;

namespace Server;

sealed class Dive : RoundRelay<SyncGKeepingCmdMsg>
{
	protected override Side Sender(Match match) => match.Keeper;

	protected override void Handle(Match match, Side side, SyncGKeepingCmdMsg dive)
	{
		if (side == match.Keeper)
			side.Deeds.HasDived = true;
		base.Handle(match, side, dive);
	}
}
