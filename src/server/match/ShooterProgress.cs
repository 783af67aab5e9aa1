using Zt4Proto;

namespace Server;

/// <summary>Forwards the shooter's reply to a <see cref="KeeperProgress"/> report.</summary>
sealed class ShooterProgress() : MatchCommand<ShooterProgressMsg>(CommandSender.Shooter, KeeperProgress.Pace);
