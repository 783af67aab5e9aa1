using Zt4Proto;

namespace Server;

/// <summary>Forwards the shooter's response to a KeeperProgress report to the keeper's client.</summary>
sealed class ShooterProgress() : MatchCommand<ShooterProgressMsg>(CommandSender.Shooter, KeeperProgress.Pace);
