using Zt4Proto;

namespace Server;

/// <summary>The answer to a <see cref="KeeperProgress"/>.</summary>
sealed class ShooterProgress() : MatchCommand<ShooterProgressMsg>(CommandSender.Shooter, KeeperProgress.Pace);
