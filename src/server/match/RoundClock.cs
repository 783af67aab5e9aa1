namespace Server;

/// <summary>
/// Applies the time limits of a round between two people. The shooter must shoot in time. After that, each client must report whether the
/// shot was a goal: first the keeper's, then the shooter's.
/// </summary>
sealed class RoundClock(World world, Side shooter, Side keeper, FrameSync frames)
{
	readonly MatchTimes times = world.Matches.Times;
	double reportStart;

	/// <summary>The player whose time limit for reporting the result of the shot is running, or null before the shot.</summary>
	public Side? Reporter { get; private set; }

	double ActiveSeconds => world.ActiveMilliseconds / 1000.0;

	double ShooterTimeLeft => times.Turn.For(shooter) - frames.ShooterSeconds;

	double KeeperTimeLeft => times.KeeperDelay.For(keeper) - frames.ShooterDelay;

	/// <summary>How much time is left for the shot, in seconds.</summary>
	public double TimeToShoot => Math.Min(ShooterTimeLeft, KeeperTimeLeft);

	/// <summary>
	/// The player who loses the match if there is no time left for the shot. This is the keeper if their client has kept the shooter's
	/// client waiting for too long.
	/// </summary>
	public Side LatePlayer => ShooterTimeLeft > 0 ? keeper : shooter;

	/// <summary>Ends the time limit for the shot.</summary>
	public void EndTurn()
	{
		times.Turn.Charge(shooter, frames.ShooterSeconds);
		times.KeeperDelay.Charge(keeper, frames.ShooterDelay);
	}

	/// <summary>Starts the time limit for a player's report. Returns how long to wait for it, in seconds.</summary>
	public double ExpectReport(Side side, ShotPath shot)
	{
		// The player's client can't know the result before the ball has reached the goal. The shooter's client may be late, because it had
		// to wait for the keeper's client.
		var secondsToGoal = frames.SecondsToFlight + shot.Seconds;
		(Reporter, reportStart) = (side, ActiveSeconds + secondsToGoal);
		return secondsToGoal + times.Report.For(side);
	}

	/// <summary>Ends the time limit for the current player's report.</summary>
	public void EndReport() => times.Report.Charge(Reporter!, ActiveSeconds - reportStart);
}
