using Zt4Proto;

namespace Server;

sealed class KeeperProgress : RoundRelay<KeeperProgressMsg>
{
	protected override Side Sender(Match match) => match.Keeper;
}
