using Zt4Proto;

namespace Server;

sealed class KeeperStep : RoundRelay<SyncMovingCmdMsg>
{
	protected override Side Sender(Match match) => match.Keeper;
}
