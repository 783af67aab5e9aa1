using Base;
using Zt4Proto;

namespace Server;

/// <summary>
/// Forwards the shot to the keeper's client. The keeper's client then sends it back, together with the logic frame in which the ball starts
/// to fly.
/// </summary>
sealed class Shot() : MatchCommand<SyncShootingCmdMsg>(CommandSender.BothInRound, new(Burst: 5, Interval: 0.5))
{
	ShotLimits limits = null!;

	protected override void Start() => limits = new(World.Settings);

	protected override bool TryAccept(Match match, Side side, SyncShootingCmdMsg shot) =>
		side == match.Keeper || !match.Round.HasShot && limits.IsPossible(shot.BallParams, BestShotAttribute(side));

	static double BestShotAttribute(Side side) =>
		side.AttributeWithSkills(static a => Math.Max(a.Power, Math.Max(a.LeftCurl, a.RightCurl)), "Stat_Power", "Stat_Curve");

	protected override void Apply(Match match, Side side, SyncShootingCmdMsg shot)
	{
		// The keeper's client has sent the shot back. Only use its frame number, because a modified client could have changed the speed and
		// direction of the ball.
		if (side == match.Keeper)
		{
			match.Round.ConfirmShot(shot.FrameId);
			return;
		}
		if (limits.Correct(shot.BallParams, match.Round.Spot, side.AttributeWithSkills(static a => a.Power, "Stat_Power")))
			Log.Warn($"Player {side.Id} sent a shot that is harder than their attributes allow");
		var path = ShotPath.Of(shot.BallParams, match.Round.Spot, match.Round.Wind);
		side.Statistics.ShotKinds.Add(path.Kind);
		side.Recording.ShootingParas = shot;
		match.StartShot(shot, path);
		base.Apply(match, side, shot);
	}
}
