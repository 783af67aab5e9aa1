/*
 * Sorts shots by flight for player statistics.
 */
namespace Server;

/// <summary>
/// Curve takes precedence over Drop.
/// </summary>
enum ShotKind { Straight, Curve, Drop }
