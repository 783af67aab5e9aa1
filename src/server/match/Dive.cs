using Zt4Proto;

namespace Server;

/// <summary>
/// Forwards the keeper's dive to the shooter's client. Refuses dives that start in a past frame, because a modified client could wait until
/// it knows where the ball goes.
/// </summary>
sealed class Dive() : MatchCommand<SyncGKeepingCmdMsg>(CommandSender.Keeper, new(Burst: 5, Interval: 0.5))
{
	KeeperLimits limits = null!;

	protected override void Start() => limits = new(World.Settings);

	protected override bool TryAccept(Match match, Side side, SyncGKeepingCmdMsg dive) =>
		dive.FrameId >= Math.Max(match.Round.Frames.KeeperFrame, match.Round.Reach.NextDiveFrame)
		&& limits.IsPossible(dive.KeepParams, side.AttributeWithSkills(static a => a.InitialPassion, "Stat_Agility"));

	protected override void Apply(Match match, Side side, SyncGKeepingCmdMsg dive)
	{
		match.Round.Reach.AddDive(dive.KeepParams.Touch[0], dive.FrameId, dive.KeepParams.IsShortJump);
		base.Apply(match, side, dive);
	}
}
