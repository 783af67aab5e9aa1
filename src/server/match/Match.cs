using Zt4Proto;

namespace Server;

/// <summary>Runs a match. The clients simulate the shots and report to the server whether each shot was a goal.</summary>
sealed class Match
{
	enum Phase
	{
		Introduction,
		Round,

		/// <summary>The shot is about to be taken again, because the clients disagreed about it or a player lost the connection.</summary>
		Repeat,

		/// <summary>The clients show the result of the round.</summary>
		Result,

		Over,
	}

	/// <summary>The longest plausible duration of a round against a robot, in seconds.</summary>
	const double LongestRound = 120;

	readonly World world;
	readonly MatchTimes times;
	readonly MatchSetup setup;
	readonly Referee referee;
	readonly Side[] sides;
	Phase phase;
	Scheduler.Timer? nextStep, silenceTimer;

	/// <summary>When the first of the two players was ready for the first round, in seconds of the server's clock.</summary>
	double? firstReadySince;

	/// <summary>When the last round ended, in seconds of the server's clock.</summary>
	double roundEnd;

	/// <summary>The winner of a finished match, or null if it was cancelled.</summary>
	Side? finalWinner;

	public MatchTerms Terms { get; }

	public Side Home { get; }

	public Side Away { get; }

	public Stakes Stakes { get; } = new();

	public Round Round { get; private set; }

	public Side Shooter => Round.Shooter;

	public Side Keeper => Round.Keeper;

	public bool IsBetweenPeople => !Home.IsRobot && !Away.IsRobot;

	/// <summary>Whether a round is running. Players can only shoot, dive and use skills during a round.</summary>
	public bool IsRoundOpen => phase == Phase.Round;

	/// <summary>
	/// Whether the first shot has been taken. From then on, a player wins if the opponent leaves, except in a friendly match.
	/// </summary>
	public bool HasBegun => Round.HasShot || referee.UndecidedShots > 0 || phase == Phase.Result || Home.Shots + Away.Shots > 1;

	/// <summary>Whether the match could end after one more shot of each player.</summary>
	public bool IsAboutToEnd => MatchRule.IsDecided(Terms.Rounds, [.. Home.ShotResults, true], [.. Away.ShotResults, false])
		|| MatchRule.IsDecided(Terms.Rounds, [.. Home.ShotResults, false], [.. Away.ShotResults, true]);

	/// <summary>
	/// Whether the player has probably paused the match, because the round is taking too long. Only matches against a robot can be paused.
	/// </summary>
	public bool IsPaused => !IsBetweenPeople && Round.Frames.SecondsSinceStart > LongestRound;

	/// <summary>Whether the match was cancelled because the clients disagreed about a shot for the second time.</summary>
	public bool HasNoWinner => referee.UndecidedShots > 1;

	/// <summary>
	/// Called at the end of the match with the winner. The winner is null if the match was cancelled, or if a player left a friendly match.
	/// </summary>
	public Action<Match, Side?>? WhenOver { get; set; }

	public Match(World world, MatchTerms terms, Side home, Side away)
	{
		this.world = world;
		times = world.Matches.Times;
		setup = new(world, this);
		referee = new(world.Matches.Disputes, terms);
		sides = [home, away];
		(Terms, Home, Away) = (terms, home, away);
		home.IsHome = true;
		// This round isn't played. The players swap their roles before each round, so the home player shoots first.
		Round = new(world, shooter: away, keeper: home, spot: 0, wind: null);
	}

	public Side Side(uint player) => Home.Id == player ? Home : Away;

	public Side Other(Side side) => side == Home ? Away : Home;

	double ActiveSeconds => world.ActiveMilliseconds / 1000.0;

	/// <summary>Runs one step of the match, and cancels the match if the step throws an exception.</summary>
	public void Run(Action step)
	{
		var wasOver = phase == Phase.Over;
		try
		{
			step();
		}
		catch
		{
			if (!wasOver)
				world.Scheduler.After(0, Cancel);
			throw;
		}
	}

	// 1. Introduction

	public void Start()
	{
		foreach (var side in sides)
			setup.Introduce(side);
		if (IsBetweenPeople)
		{
			ScheduleNextStep(times.Ready, () => ForfeitIf(s => !s.IsReady));
			ForfeitIfSilent();
		}
	}

	/// <summary>Ends the match if a connected client hasn't sent anything for too long.</summary>
	void ForfeitIfSilent()
	{
		if (IsSilent(Home) || IsSilent(Away))
			ForfeitIf(IsSilent);
		else
			silenceTimer = Schedule(times.MaxSilence / 4, ForfeitIfSilent);
	}

	bool IsSilent(Side side) => !side.IsAbsent
		&& (side.Session is not { } session || world.ActiveMilliseconds - session.LastReceived > times.MaxSilence * 1000);

	/// <summary>Records that a player's client has finished the introduction. The first round starts when both clients are ready.</summary>
	public void OnIntroductionFinished(Side side)
	{
		if (phase != Phase.Introduction)
			return;

		side.IsReady = true;
		if (EveryoneIsReady)
			OpenRound();
		else
			firstReadySince ??= ActiveSeconds;
	}

	bool EveryoneIsReady => Home.CanContinue && Away.CanContinue;

	/// <summary>Whether this player has waited too long for the opponent to get ready for the first round.</summary>
	public bool HasWaitedTooLong(Side side)
	{
		// Because of network delays, the countdown on the player's screen can reach 0 up to a second before the server's countdown.
		const double Lag = 1;
		return phase == Phase.Introduction && side.CanContinue && !Other(side).CanContinue
			&& ActiveSeconds - firstReadySince > MatchRule.ReadyTimeout - Lag;
	}

	/// <summary>
	/// Ends a match for which only one player was ready. The other player loses or, if they are disconnected, the match is cancelled.
	/// </summary>
	/// <param name="readySide">The player who was ready</param>
	public void GiveUpWaiting(Side readySide)
	{
		if (Other(readySide).IsAbsent)
			Cancel();
		else
			EndWithAbsentLoser(Other(readySide));
	}

	// 2. Shot

	void OpenRound()
	{
		var isRepeated = phase == Phase.Repeat;
		phase = Phase.Round;
		Round = isRepeated ? Round.Repeat() : NextRound();
		foreach (var side in sides)
		{
			side.BeginRound(isRepeated);
			if (side.IsReturning)
				setup.Restore(side);
		}
		SendRound();
		if (IsBetweenPeople)
			AwaitShot();
		else
			nextStep?.Cancel();
	}

	Round NextRound()
	{
		Keeper.Shots++;
		var spots = Terms.Stadium.KickSpotList;
		return new(world, shooter: Keeper, keeper: Shooter, (int)spots[world.Random.Next(spots.Count)], Terms.DrawWind(world));
	}

	/// <summary>Starts the round in both clients.</summary>
	void SendRound()
	{
		var (spot, wind) = (Round.Spot, Round.Wind);
		var keeping = wind == null ? world.Matches.Recordings.Find(Keeper, Shooter, spot, isKeeper: true) : null;
		var shot = wind == null ? world.Matches.Recordings.Find(Shooter, Keeper, spot, isKeeper: false) : null;
		// Both clients must get the same kick spot and wind, or they would simulate different shots.
		Shooter.Send(new StartShootingMsg { ShooterPos = spot, MyWindDir = wind, HaveRobotData = keeping != null, OppRobotData = keeping });
		Keeper.Send(new StartKeepingMsg { ShooterPos = spot, MyWindDir = wind, HaveRobotData = shot != null, OppRobotData = shot });
		// When a shot is taken again, send the skills that the players have already used for it, because they stay active.
		foreach (var use in Shooter.Skills.Concat(Keeper.Skills))
			foreach (var side in sides)
				side.Send(new UseSkillMsg(use) { FrameId = 0 });
	}

	/// <summary>Waits for the shot. If there is none in time, the player who caused the delay loses the match.</summary>
	void AwaitShot()
	{
		const double MinWait = 0.1;
		if (Round.Clock.TimeToShoot is > 0 and var left)
			ScheduleNextStep(Math.Max(left, MinWait), AwaitShot);
		else
			Lose(Round.Clock.LatePlayer);
	}

	/// <summary>Starts the shot, and waits until the keeper's client reports whether it was a goal.</summary>
	public void StartShot(SyncShootingCmdMsg shot, ShotPath path)
	{
		Round.Shoot(shot, path);
		Stakes.ExpireProposal(this);
		if (!IsBetweenPeople)
			return;

		Round.Clock.EndTurn();
		AwaitReport(Keeper);
	}

	// 3. Result of the shot

	void AwaitReport(Side side) => ScheduleNextStep(Round.Clock.ExpectReport(side, Round.Path), EndReportWait);

	/// <summary>Stops waiting for a player's report about the shot, because the time limit has passed.</summary>
	void EndReportWait()
	{
		Round.Clock.EndReport();
		if (Home.ReportedGoal == null && Away.ReportedGoal == null)
			Lose(Round.Clock.Reporter!);
		else
			Judge();
	}

	/// <summary>Whether the server currently accepts a report from this player about whether the shot was a goal.</summary>
	public bool MayReport(Side side) => IsRoundOpen && side.ReportedGoal == null && (Round.HasShot || !IsBetweenPeople);

	/// <summary>Receives a player's report about whether the shot was a goal.</summary>
	public void Report(Side side, bool isGoal)
	{
		if (!MayReport(side))
			return;

		if (!IsBetweenPeople)
		{
			ReportAgainstRobot(side, isGoal);
			return;
		}
		side.ReportedGoal = isGoal;
		if (side == Round.Clock.Reporter)
			Round.Clock.EndReport();
		JudgeIfAllReported();
	}

	/// <summary>In a match against a robot, only the player's client reports the result of the shot.</summary>
	void ReportAgainstRobot(Side side, bool isGoal)
	{
		// The shortest time from the start of a round until the ball can reach the goal, in seconds.
		const double MinShotTime = 3;
		side.ReportedGoal = isGoal && (side == Keeper || Round.HasShot && !Round.IsWide);
		if (MinShotTime - Round.Frames.SecondsSinceStart is > 0 and var left)
			ScheduleNextStep(left, Judge);
		else
			Judge();
	}

	/// <summary>Once all expected client reports have arrived, decides whether the shot was a goal.</summary>
	void JudgeIfAllReported()
	{
		if (!HasReportedOrLeft(Keeper))
			return;

		if (HasReportedOrLeft(Shooter))
			Judge();
		else if (Round.Clock.Reporter == Keeper)
			// The keeper's client has reported the result of the shot. The shooter may see the shot later, so give their client its own
			// time limit.
			AwaitReport(Shooter);
	}

	static bool HasReportedOrLeft(Side side) => side.ReportedGoal != null || side.IsAbsent;

	/// <summary>
	/// Decides whether the shot was a goal, and ends the round. If the clients disagree and the server can't decide, the shot is taken
	/// again. If this happens again in the same match, the match ends without a winner.
	/// </summary>
	void Judge()
	{
		if (referee.Judge(Round) is { } isGoal)
		{
			EndRound(isGoal);
			return;
		}
		foreach (var side in sides)
			side.Send(new WaitNextTurnMsg { NeedWaitNextTurn = !HasNoWinner });
		if (HasNoWinner)
			Cancel();
		else
		{
			phase = Phase.Repeat;
			ScheduleNextStep(times.RepeatDelay, EndMatchOrOpenRound);
		}
	}

	void EndRound(bool isGoal)
	{
		phase = Phase.Result;
		roundEnd = ActiveSeconds;
		Shooter.ShotResults.Add(isGoal);
		Shooter.Statistics.Add(Round, isShooter: true, isGoal);
		Keeper.Statistics.Add(Round, isShooter: false, isGoal);
		if (Round.Wind == null)
		{
			world.Matches.Recordings.Add(Shooter, Round.Spot, isKeeper: false);
			world.Matches.Recordings.Add(Keeper, Round.Spot, isKeeper: true);
		}

		foreach (var side in sides)
			side.Send(new RoundFinishedMsg
			{
				RoundRet = new() { MyScore = (uint)side.Goals, OppScore = (uint)Other(side).Goals, IsGoal = isGoal },
			});
		if (IsBetweenPeople)
			ScheduleNextStep(times.LongestResult, EndMatchOrOpenRound);
		else
			nextStep?.Cancel();
	}

	/// <summary>Records that a player's client has started to show the result of the round.</summary>
	public void OnResultShown(Side side)
	{
		if (phase != Phase.Result)
			return;

		side.ShowsResult = true;
		if (!IsBetweenPeople)
			ScheduleNextStep(times.Result, EndMatchOrOpenRound);
		else if ((Home.ShowsResult || Home.IsAbsent) && (Away.ShowsResult || Away.IsAbsent))
			ScheduleNextStep(Math.Min(times.Result, roundEnd + times.LongestResult - ActiveSeconds), EndMatchOrOpenRound);
	}

	public void OnResultSkipped(Side side)
	{
		if (phase != Phase.Result)
			return;

		side.IsReady = true;
		if (EveryoneIsReady)
			EndMatchOrOpenRound();
	}

	/// <summary>Ends the match if it's decided. Otherwise, starts the next round, unless a player is disconnected.</summary>
	void EndMatchOrOpenRound()
	{
		if (Winner is { } winner)
			End(winner);
		else if (!IsInterrupted)
			OpenRound();
	}

	bool IsInterrupted => Home.IsAbsent || Away.IsAbsent;

	/// <summary>The player who has won the match, or null while the opponent can still catch up.</summary>
	Side? Winner => phase != Phase.Result ? null
		: Home.Goals > Away.Goals + ShotsLeft(Away) ? Home
		: Away.Goals > Home.Goals + ShotsLeft(Home) ? Away
		: null;

	int ShotsLeft(Side side) => MatchRule.ShotsLeft(Terms.Rounds, side.Shots, Other(side).Shots);

	// 4. Disconnects

	/// <summary>Handles a player's disconnect. Only a match between two human players waits for the player to return.</summary>
	public void OnDisconnected(Side side)
	{
		// Check this first, because a player who hasn't returned since their last disconnect isn't waiting for the opponent.
		var hasWaitedTooLong = HasWaitedTooLong(side);
		side.Presence = Presence.Disconnected;
		if (hasWaitedTooLong)
			GiveUpWaiting(side);
		else if (Winner != null || Terms.IsFriendly && !IsBetweenPeople)
			Leave(side);
		else if (!IsBetweenPeople)
			EndRobotMatch(side);
		else if (side.Disconnects < times.MaxDisconnects)
			AwaitReconnect(side);
		else if (Other(side).IsAbsent)
			Cancel();
		else
			Leave(side);
	}

	/// <summary>Ends a match against a robot, because the player has lost the connection.</summary>
	void EndRobotMatch(Side side)
	{
		side.Presence = Presence.LeftByDisconnect;
		if (RecordRobotMatchDisconnect(side))
			EndWithAbsentLoser(side);
		else
			Cancel();
	}

	/// <summary>
	/// Records that a player has disconnected from a match against a robot. Returns whether this counts as a defeat, because the player has
	/// already done so several times this week.
	/// </summary>
	bool RecordRobotMatchDisconnect(Side side)
	{
		const int FirstCostlyDisconnect = 3;
		if (!HasBegun || side.Goals > Other(side).Goals)
			return false;

		var record = world.Players[side.Id].Matches;
		if (record.RobotMatchDisconnectsWeek != world.Leagues.Clock.Week)
			(record.RobotMatchDisconnectsWeek, record.RobotMatchDisconnects) = (world.Leagues.Clock.Week, 0);
		return ++record.RobotMatchDisconnects >= FirstCostlyDisconnect;
	}

	void AwaitReconnect(Side side)
	{
		side.Disconnects++;
		side.Presence = Presence.Awaited;
		side.ReconnectTimer?.Cancel();
		side.ReconnectTimer = Schedule(MatchRule.ReconnectTimeout, () => ForfeitIf(static s => s.Presence == Presence.Awaited));
		SendPresence(side, isConnected: false);
		if (!IsRoundOpen)
			return;

		// Start the round again if the shooter hasn't taken the shot yet. Also start it again if both players are disconnected, because
		// neither of them can report the result of the shot.
		if (!Round.HasShot || Other(side).IsAbsent)
		{
			phase = Phase.Repeat;
			nextStep?.Cancel();
			return;
		}
		if (side == Keeper && side.ReportedGoal == null)
		{
			// The shooter's client waits for the keeper's report. Send an empty one, because the keeper is disconnected.
			Round.ConfirmShot(Round.Frames.KeeperFrame);
			Shooter.Send(new KeepingResultMsg { FrameId = Round.Frames.KeeperFrame });
		}
		JudgeIfAllReported();
	}

	/// <summary>Shows the opponent whether a player is connected.</summary>
	void SendPresence(Side side, bool isConnected)
	{
		// Also change the connection state in the player's profile. If the opponent is disconnected, too, they miss the message below, but
		// receive the profile when they reconnect.
		(side.Profile.IsOnline, side.Profile.PingLevel) = (isConnected, isConnected ? E_PING_LEVEL.Epl5 : E_PING_LEVEL.Epl0);
		Other(side).Send(new PushPlayerDataMsg
		{
			Data = new() { Id = side.Id, IsOnline = side.Profile.IsOnline, PingLevel = side.Profile.PingLevel },
			PushMask = Profiles.Mask(PLAYER_DATA.PpPingLevel),
		});
	}

	/// <summary>Brings a reconnected player back into the match when the next round starts.</summary>
	public void OnReconnected(Side side)
	{
		if (phase == Phase.Over || !side.IsAbsent)
			return;

		side.ReconnectTimer!.Cancel();
		if (IsRoundOpen)
		{
			side.Presence = Presence.WaitingForRound;
			side.ReconnectTimer = Schedule(0.5, () => OnReconnected(side));
			return;
		}

		side.Presence = Presence.Returning;
		side.IsReady = true;
		SendPresence(side, isConnected: true);
		if (IsInterrupted)
			return;

		// How long the opponent needs to see the result of the previous round, in seconds.
		const double MinResultTime = 2;
		if (phase == Phase.Result)
			ScheduleNextStep(Math.Max(0, roundEnd + MinResultTime - ActiveSeconds), EndMatchOrOpenRound);
		else if (phase == Phase.Repeat || EveryoneIsReady)
			OpenRound();
	}

	// 5. End of the match

	/// <summary>Ends the match if one of the players has won it.</summary>
	public void EndIfDecided()
	{
		if (Winner is { } winner)
			End(winner);
	}

	/// <summary>Ends the match because a player has left it. The player who left loses, unless the match was already decided.</summary>
	public void Leave(Side side)
	{
		side.Presence = side.IsDisconnected ? Presence.LeftByDisconnect : Presence.Left;
		Lose(side);
	}

	/// <summary>Ends the match with a defeat for the missing player, or cancels it if both players are missing.</summary>
	void ForfeitIf(Func<Side, bool> isMissing)
	{
		if (isMissing(Home) && isMissing(Away))
			Cancel();
		else
			EndWithAbsentLoser(isMissing(Home) ? Home : Away);
	}

	/// <summary>Ends the match with a defeat for a missing player.</summary>
	void EndWithAbsentLoser(Side side)
	{
		var isReached = side is { IsReachable: true, Session: not null };
		Lose(side);
		if (!isReached && !Terms.IsFriendly)
			world.Mailbox.Post(world.Players[side.Id], MailKind.MatchMissed, []);
	}

	/// <summary>Ends the match early with a defeat for a player, unless it was already decided.</summary>
	void Lose(Side side)
	{
		if (phase == Phase.Over)
			return;

		if (Winner is { } winner)
		{
			End(winner);
			return;
		}
		var opponent = Other(side);
		// Tell the opponent's client whether the player gave up or lost the connection.
		SendPresence(side, isConnected: side.HasGivenUp);
		// Record that the player left early, because players who do this repeatedly can't play against strangers for a while. Don't record
		// it if the opponent is disconnected, or wins something because the player left.
		if (IsBetweenPeople && !opponent.IsAbsent && (Terms.IsFriendly || !HasBegun))
			world.Matches.Acquaintances.NoteLeaver(side.Id);
		if (Terms.IsFriendly)
			EndFriendly(side);
		else
			End(opponent);
	}

	/// <summary>Ends a friendly match early. The opponent doesn't win it.</summary>
	void EndFriendly(Side loser)
	{
		var opponent = Other(loser);
		Close();
		StoreResult(opponent);
		world.Matches.Settlement.SendResult(loser, opponent, Terms, won: false);
		loser.Presence = Presence.Left;
		opponent.Send(new OppCancelGame());
		WhenOver?.Invoke(this, null);
	}

	void Cancel()
	{
		Close();
		if (IsBetweenPeople)
			StoreResult(null);
		foreach (var side in sides)
		{
			world.Matches.RefundStake(side.Id);
			side.Send(new OppCancelGame());
		}
		WhenOver?.Invoke(this, null);
	}

	void End(Side winner)
	{
		Close();
		StoreResult(winner);
		foreach (var side in sides)
			if (side.IsReturning)
				// Show the reconnected player the result, because the match has already ended.
				setup.Restore(side);
		if (HasBegun || !IsBetweenPeople)
		{
			world.Matches.Settlement.Settle(this, winner);
			WhenOver?.Invoke(this, winner);
		}
		else
		{
			// The player who left loses their stake. The opponent only gets their own stake back.
			world.Matches.Settlement.Settle(Other(winner), winner, Terms, won: false);
			world.Matches.RefundStake(winner.Id);
			winner.Send(new OppCancelGame());
		}
	}

	void Close()
	{
		phase = Phase.Over;
		nextStep?.Cancel();
		silenceTimer?.Cancel();
		foreach (var side in sides)
		{
			side.ReconnectTimer?.Cancel();
			// A player who was waiting for the end of the round must receive the end of the match.
			if (side.Presence == Presence.WaitingForRound)
				side.Presence = Presence.Returning;
		}
		world.Matches.Remove(this);
	}

	/// <summary>Stores the result of the match for disconnected players, who see it when they return.</summary>
	void StoreResult(Side? winner)
	{
		finalWinner = winner;
		foreach (var side in sides)
			if (side.IsDisconnected)
				world.Matches.KeepResult(side.Id, this);
	}

	/// <summary>Shows the stored result to a player who was disconnected when the match ended.</summary>
	public void SendStoredResult(Side side)
	{
		side.Presence = Presence.Present;
		// If the opponent left before the first shot, the player hasn't won anything.
		if (finalWinner == null || side == finalWinner && !HasBegun)
		{
			side.Send(new OppCancelGame());
			return;
		}
		setup.Restore(side);
		world.Matches.Settlement.SendResult(side, Other(side), Terms, won: side == finalWinner);
	}

	// Timers

	/// <summary>
	/// Schedules the next step of the match, such as the end of a time limit. Cancels the step that was scheduled before.
	/// </summary>
	void ScheduleNextStep(double seconds, Action step)
	{
		nextStep?.Cancel();
		nextStep = Schedule(seconds, step);
	}

	Scheduler.Timer Schedule(double seconds, Action step) => world.Scheduler.After(seconds, () => Run(step));
}
