using Zt4Proto;

namespace Server;

/// <summary>
/// The shooter's kick goes to the keeper, who fixes its frame and returns it to the shooter.
/// It must not come back to who sent it, or it would circle for ever.
/// </summary>
sealed class Shot : MatchHandler<SyncShootingCmdMsg>
{
	protected override void Handle(Match match, Side side, SyncShootingCmdMsg shot)
	{
		if (!match.IsRoundOpen || match.HasShot == (side == match.Shooter) || !IsSound(shot.BallParams))
			return;

		match.HasShot = true;
		if (side == match.Shooter)
		{
			var path = ShotPath.Of(shot.BallParams, match.Spot);
			side.Deeds.Shot = path;
			side.Deeds.Shots.Add(path.Kind);
		}
		match.Other(side).Send(shot);
	}

	static bool IsSound(SShootingParams? ball) => ball is { Direction.Count: 3 }
		&& float.IsFinite(ball.Speed) && float.IsFinite(ball.RotSpeed) && float.IsFinite(ball.ForwardAcc)
		&& ball.Direction.All(float.IsFinite);
}
