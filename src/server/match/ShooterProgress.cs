using Zt4Proto;

namespace Server;

/// <summary>
/// Tells the keeper's client that the shooter's client has received the keeper's progress report. This shows the keeper that the opponent
/// is still connected.
/// </summary>
sealed class ShooterProgress() : MatchCommand<ShooterProgressMsg>(CommandSender.Shooter, KeeperProgress.ProgressLimit);
