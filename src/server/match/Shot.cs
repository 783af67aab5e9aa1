using Zt4Proto;

namespace Server;

/// <summary>
/// The shooter's kick goes to the keeper, who fixes its frame and returns it to the shooter.
/// It must not come back to who sent it, or it would circle for ever.
/// </summary>
sealed class Shot : MatchHandler<SyncShootingCmdMsg>
{
	ShotLimits limits = null!;

	protected override void Start() => limits = new(World.Settings);

	protected override void Handle(Match match, Side side, SyncShootingCmdMsg shot)
	{
		if (!match.IsRoundOpen || match.HasShot == (side == match.Shooter) || !limits.Allow(shot.BallParams, match.Shooter.Card.Attributes))
			return;

		match.HasShot = true;
		if (side == match.Shooter)
		{
			var path = ShotPath.Of(shot.BallParams, match.Spot);
			side.Deeds.Shot = path;
			side.Deeds.Shots.Add(path.Kind);
			side.Round.ShootingParas = shot;
		}
		match.Other(side).Send(shot);
	}
}
