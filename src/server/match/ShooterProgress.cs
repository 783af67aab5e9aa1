using Zt4Proto;

namespace Server;

/// <summary>Sends the keeper's client the shooter's response to a <see cref="KeeperProgress"/> report.</summary>
sealed class ShooterProgress() : MatchCommand<ShooterProgressMsg>(CommandSender.Shooter, KeeperProgress.Pace);
