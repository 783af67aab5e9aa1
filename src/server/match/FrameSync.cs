using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>
/// Synchronizes the two clients during a round. The keeper's client regularly reports which logic frame it has reached, and the shooter's
/// client never runs past this frame.
/// </summary>
sealed class FrameSync(World world, Side shooter, Side keeper)
{
	/// <summary>Logic frames per second.</summary>
	public const int FrameRate = 30;

	/// <summary>
	/// How many logic frames in advance a client can schedule a command, such as a shot. This is one second plus a few frames, because the
	/// server only knows roughly which frame the clients have reached.
	/// </summary>
	const int MaxLead = FrameRate + 4;

	readonly long start = world.ActiveMilliseconds;
	readonly long startUptime = world.Scheduler.MonotonicTime;

	/// <summary>The keeper's latest report, or null if it has already been forwarded to the shooter's client.</summary>
	KeeperProgressMsg? unsentProgress;

	/// <summary>
	/// The highest frame that the shooter's client may have reached. The ball must not start to fly in an earlier frame, because the client
	/// has already simulated that frame.
	/// </summary>
	uint lastForwardedFrame;

	/// <summary>The frame in which the ball starts to fly, or null until the keeper's client has chosen it.</summary>
	uint? flightFrame;

	/// <summary>
	/// When <see cref="KeeperFrame"/> last changed, in seconds since the start of the round, and how long the shooter's client had been
	/// running at that time.
	/// </summary>
	double lastChange, shooterSecondsAtLastChange;

	/// <summary>The last frame of the keeper's client that the shooter's client knows about.</summary>
	public uint KeeperFrame { get; private set; }

	/// <summary>
	/// The last frame in which a player can use a skill, because a later skill could block a ball that is already flying.
	/// </summary>
	public uint LastSkillFrame => flightFrame + 1 ?? uint.MaxValue;

	/// <summary>
	/// The highest frame number that a client's command can currently have. If a modified client sends a higher number, the server reduces
	/// it to this value.
	/// </summary>
	public uint LastFrame => MaxLead + (IsKeeperReporting ? Math.Min(ReportedFrame, FramesSinceStart) : FramesSinceStart);

	/// <summary>
	/// Whether the keeper's client reports its frames. It only does so in a match between two people, and only until it knows the result of
	/// the shot.
	/// </summary>
	bool IsKeeperReporting => !shooter.IsRobot && !keeper.IsRobot && keeper.ReportedGoal == null;

	uint ReportedFrame => unsentProgress?.FrameId ?? KeeperFrame;

	/// <summary>
	/// The highest frame that a client can have reached by now. Calculated from the real time, because the clients continue while the
	/// server is stalled.
	/// </summary>
	uint FramesSinceStart => (uint)((world.Scheduler.MonotonicTime - startUptime) * FrameRate / 1000);

	public double SecondsSinceStart => (world.ActiveMilliseconds - start) / 1000.0;

	/// <summary>
	/// How long the shooter's client has been running in this round, in seconds. Excludes the time when it had to wait for the keeper's
	/// client.
	/// </summary>
	public double ShooterSeconds =>
		Math.Max(shooterSecondsAtLastChange,
			Math.Min((double)KeeperFrame / FrameRate, shooterSecondsAtLastChange + SecondsSinceStart - lastChange));

	/// <summary>How long the shooter's client has had to wait for the keeper's client in this round, in seconds.</summary>
	public double ShooterDelay => SecondsSinceStart - ShooterSeconds;

	/// <summary>How long it takes until the ball starts to fly in the shooter's client, in seconds.</summary>
	public double SecondsToFlight => Math.Max(0, (double)(flightFrame ?? 0) / FrameRate - ShooterSeconds);

	/// <summary>Forwards a player's command, such as a dive, to the opponent's client.</summary>
	public void Forward(Side from, IMessage command)
	{
		if (from == shooter)
		{
			keeper.Send(command);
			return;
		}
		SendProgress();
		SendToShooter(command);
	}

	void SendToShooter(IMessage command)
	{
		// The shooter's client never runs past the frame number of the keeper's latest command. If this number is outdated, replace it with
		// the keeper's current frame. Otherwise, the shooter's client would freeze.
		if (command is IGameCoreMessage timed)
			lastForwardedFrame = Math.Max(lastForwardedFrame, timed.FrameId = Math.Max(timed.FrameId, KeeperFrame));
		shooter.Send(command);
	}

	/// <summary>
	/// Stores which frame the keeper's client has reached, until <see cref="SendProgress"/> forwards it. Returns false if the report isn't
	/// newer than the last one.
	/// </summary>
	public bool AcceptProgress(KeeperProgressMsg report)
	{
		if (report.FrameId <= ReportedFrame)
			return false;

		unsentProgress = report;
		return true;
	}

	/// <summary>Tells the shooter's client which frame the keeper's client has reached.</summary>
	public void SendProgress()
	{
		if (unsentProgress is not { } report)
			return;

		unsentProgress = null;
		(shooterSecondsAtLastChange, lastChange) = (ShooterSeconds, SecondsSinceStart);
		KeeperFrame = report.FrameId;
		SendToShooter(report);
	}

	/// <summary>Tells the shooter's client in which frame the ball starts to fly, so that both clients simulate the same shot.</summary>
	/// <param name="frame">The frame that the keeper's client has chosen</param>
	public void ConfirmShot(SyncShootingCmdMsg shot, uint frame)
	{
		if (flightFrame != null)
			return;

		SendProgress();
		flightFrame = Math.Max(frame, lastForwardedFrame);
		shooter.Send(new SyncShootingCmdMsg(shot) { FrameId = flightFrame.Value });
	}
}
