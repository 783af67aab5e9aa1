using Zt4Proto;

namespace Server;

sealed class ShooterProgress : RoundRelay<ShooterProgressMsg>
{
	protected override Side Sender(Match match) => match.Shooter;
}
