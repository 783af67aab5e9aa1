using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Runs a match. The clients simulate the shots and report to the server whether each shot was a goal.</summary>
sealed class Match
{
	/// <summary>The shortest time from the start of a round until the ball can reach the goal, in seconds.</summary>
	const double MinShotTime = 3;

	/// <summary>
	/// The minimum break between two rounds if a player reconnects during the break, in seconds. The opponent needs this time to see the
	/// result of the previous round.
	/// </summary>
	const double MinResultTime = 2;

	enum Phase { Introduction, Round, Result, Over }

	readonly World world;
	readonly MatchTerms terms;
	readonly MatchTimes times;
	readonly MatchSetup setup;
	Phase phase;
	Scheduler.Timer? timeout, silenceTimer;
	double openedAt, settledAt;

	/// <summary>
	/// Whether the shooter must take the current shot again, after the clients reported different results or a player lost the connection.
	/// </summary>
	bool isRepeated;

	/// <summary>Whether a shot of this match was already taken again because the clients disagreed about it.</summary>
	bool wasDisputed;

	/// <summary>Whether the match was cancelled because the clients disagreed about a shot for the second time.</summary>
	public bool HasNoWinner { get; private set; }

	/// <summary>The wind in the current round, or null if there is none.</summary>
	public MsgVector3? Wind { get; private set; }

	public Side Home { get; }

	public Side Away { get; }

	public Side Shooter { get; private set; }

	public Side Keeper => Other(Shooter);

	public MatchTerms Terms => terms;

	public Stakes Stakes { get; } = new();

	public bool IsBetweenPeople => !Home.IsRobot && !Away.IsRobot;

	/// <summary>Whether the match could end after one more shot of each player.</summary>
	public bool IsAboutToEnd => MatchRule.IsDecided(terms.Rounds, [.. Home.Kicks, true], [.. Away.Kicks, false])
		|| MatchRule.IsDecided(terms.Rounds, [.. Home.Kicks, false], [.. Away.Kicks, true]);

	/// <summary>Whether a round is running. Players can only shoot, dive and use skills during a round.</summary>
	public bool IsRoundOpen => phase == Phase.Round && !isRepeated;

	/// <summary>The shot of the current round, or null before the shot. The server has already corrected an impossible speed.</summary>
	public SyncShootingCmdMsg? ShotCommand { get; private set; }

	public bool HasShot => ShotCommand != null;

	/// <summary>The path of the current shot, as calculated by the server.</summary>
	public ShotPath Path { get; private set; }

	/// <summary>The logic frame in which the ball starts to fly, or null until the keeper's client has chosen it.</summary>
	uint? flightFrame;

	/// <summary>The last frame in which a player can use a skill, because a later skill could block a ball that is already flying.</summary>
	public uint LastSkillFrame => flightFrame + 1 ?? uint.MaxValue;

	/// <summary>
	/// The highest logic frame that the shooter's client may have reached in this round. The ball must not start to fly in an earlier frame,
	/// because the client has already simulated that frame.
	/// </summary>
	uint lastForwardedFrame;

	/// <summary>Logic frames per second.</summary>
	public const int FrameRate = 30;

	/// <summary>
	/// How many logic frames in advance a client can schedule a command, such as a shot. This is one second plus a few frames, because the
	/// server only knows roughly which frame the clients have reached.
	/// </summary>
	const int MaxLead = FrameRate + 4;

	/// <summary>
	/// The highest frame number that a client's command can currently have. If a modified client sends a higher number, the server reduces it
	/// to this value.
	/// </summary>
	public uint LastFrame => MaxLead + (IsBetweenPeople && Keeper.Report == null ? Math.Min(KeeperFrame, FramesOpen) : FramesOpen);

	/// <summary>
	/// The latest report about which logic frame the keeper's client has reached, or null if it has already been forwarded to the shooter's
	/// client.
	/// </summary>
	KeeperProgressMsg? unsentProgress;

	/// <summary>
	/// The highest logic frame that a client can have reached by now. Calculated from the real time, because the clients continue while the
	/// server is stalled.
	/// </summary>
	uint FramesOpen => (uint)((world.Scheduler.MonotonicTime - openedUptime) * FrameRate / 1000);

	long openedUptime;

	/// <summary>
	/// How long the shooter's client has been running in this round, in seconds. Excludes the time when it had to wait for the keeper's
	/// client.
	/// </summary>
	double shooterSeconds;

	double progressedAt;

	/// <summary>
	/// The player whose time limit for reporting the result of the shot is running. The keeper reports first, then the shooter.
	/// </summary>
	Side? awaitedReporter;

	double awaitedSince;

	/// <summary>The kick spot of the current round, from 1 to 10.</summary>
	public int Spot { get; private set; }

	/// <summary>
	/// Whether the first shot has been taken. From then on, a player wins if the opponent leaves, except in a friendly match.
	/// </summary>
	public bool HasBegun => HasShot || wasDisputed || phase == Phase.Result || Home.Shots + Away.Shots > 1;

	double Now => world.Milliseconds / 1000.0;

	/// <summary>The winner of a finished match, or null if it was cancelled.</summary>
	Side? finalWinner;

	/// <summary>Whether a player left before the first shot. In this case, the opponent wins nothing.</summary>
	bool endedBeforeFirstShot;

	/// <summary>
	/// Called at the end of the match with the winner. The winner is null if the match was cancelled, or if a player left a friendly match.
	/// </summary>
	public Action<Match, Side?>? WhenOver { get; set; }

	public Match(World world, MatchTerms terms, Side home, Side away)
	{
		this.world = world;
		this.terms = terms;
		times = world.Matches.Times;
		setup = new(world, this);
		Home = home;
		Away = away;
		Shooter = away;
		home.IsHome = true;
	}

	public Side Side(uint player) => Home.Id == player ? Home : Away;

	public Side Other(Side side) => side == Home ? Away : Home;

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

	public void Start()
	{
		setup.Introduce(Home);
		setup.Introduce(Away);
		if (IsBetweenPeople)
		{
			After(times.Ready, () => GiveUpOn(s => !s.IsReady));
			CheckSilence();
		}
	}

	/// <summary>Ends the match if a connected client hasn't sent anything for too long.</summary>
	void CheckSilence()
	{
		bool IsSilent(Side side) => !side.IsAway && (side.Session is not { } session || world.Milliseconds - session.LastReceived > times.MaxSilence * 1000);

		if (IsSilent(Home) || IsSilent(Away))
			GiveUpOn(IsSilent);
		else
			silenceTimer = Later(times.MaxSilence / 4, CheckSilence);
	}

	/// <summary>Records that a player's client has finished the introduction. The first round starts when both clients are ready.</summary>
	public void OnIntroductionFinished(Side side)
	{
		if (phase != Phase.Introduction)
			return;

		side.IsReady = true;
		if (EveryoneIsReady)
			OpenRound();
		else
			oneReadySince ??= Now;
	}

	/// <summary>When the first of the two players was ready for the first round, in seconds of the server's clock.</summary>
	double? oneReadySince;

	/// <summary>Whether this player has waited too long for the opponent to get ready for the first round.</summary>
	public bool HasWaitedTooLong(Side side)
	{
		// Because of network delays, the countdown on the player's screen can reach 0 up to a second before the server's countdown.
		const double Lag = 1;
		return phase == Phase.Introduction && side.CanGoOn && !Other(side).CanGoOn && Now - oneReadySince > MatchRule.ReadyTimeout - Lag;
	}

	/// <summary>
	/// Ends a match for which only one player was ready. The other player loses or, if they are disconnected, the match is cancelled.
	/// </summary>
	/// <param name="side">The player who was ready</param>
	public void GiveUpWaiting(Side side)
	{
		if (Other(side).IsAway)
			Cancel();
		else
			LoseByAbsence(Other(side));
	}

	bool EveryoneIsReady => Home.CanGoOn && Away.CanGoOn;

	bool IsInterrupted => Home.IsAway || Away.IsAway;

	void OpenRound()
	{
		phase = Phase.Round;
		ShotCommand = null;
		flightFrame = null;
		lastForwardedFrame = 0;
		shooterSeconds = 0;
		(unsentProgress, awaitedReporter) = (null, null);
		(openedAt, openedUptime) = (Now, world.Scheduler.MonotonicTime);
		progressedAt = openedAt;
		if (!isRepeated)
		{
			Shooter = Other(Shooter);
			Shooter.Shots++;
			Spot = (int)terms.Stadium.KickSpotList[world.Random.Next(terms.Stadium.KickSpotList.Count)];
			Wind = terms.DrawWind(world);
		}
		foreach (var side in new[] { Home, Away })
		{
			side.BeginRound(isRepeated);
			if (side.IsInHub)
				setup.Restore(side);
		}
		isRepeated = false;

		var keeping = Wind == null ? world.Matches.Recordings.Find(Keeper, Shooter, Spot, isKeeper: true) : null;
		var shot = Wind == null ? world.Matches.Recordings.Find(Shooter, Keeper, Spot, isKeeper: false) : null;
		// Both clients must get the same kick spot and wind, or they would simulate different shots.
		Shooter.Send(new StartShootingMsg { ShooterPos = Spot, MyWindDir = Wind, HaveRobotData = keeping != null, OppRobotData = keeping });
		Keeper.Send(new StartKeepingMsg { ShooterPos = Spot, MyWindDir = Wind, HaveRobotData = shot != null, OppRobotData = shot });
		// When a shot is taken again, send the skills that the players have already used for it, because they stay active.
		foreach (var use in Shooter.Skills.Concat(Keeper.Skills))
			foreach (var side in new[] { Home, Away })
				side.Send(new UseSkillMsg(use) { FrameId = 0 });
		if (IsBetweenPeople)
			AwaitShot();
		else
			timeout?.Cancel();
	}

	/// <summary>Forwards a player's command, such as a dive, to the opponent's client.</summary>
	public void Forward(Side from, IMessage command)
	{
		if (from == Keeper)
			SendProgress();
		// The shooter's client never runs past the frame number of the keeper's latest command. If this number is outdated, replace it with the
		// keeper's current frame. Otherwise, the shooter's client would freeze.
		if (from == Keeper && command is IGameCoreMessage timed)
			lastForwardedFrame = Math.Max(lastForwardedFrame, timed.FrameId = Math.Max(timed.FrameId, Keeper.Frame));
		Other(from).Send(command);
	}

	/// <summary>Tells the shooter's client in which frame the ball starts to fly, so that both clients simulate the same shot.</summary>
	public void ReturnShot(uint frame)
	{
		if (ShotCommand == null || flightFrame != null)
			return;

		SendProgress();
		flightFrame = Math.Max(frame, lastForwardedFrame);
		Shooter.Send(new SyncShootingCmdMsg(ShotCommand) { FrameId = flightFrame.Value });
	}

	/// <summary>
	/// Stores which frame the keeper's client has reached, until <see cref="SendProgress"/> forwards it. Returns false if the report isn't
	/// newer than the last one.
	/// </summary>
	public bool AcceptProgress(KeeperProgressMsg report)
	{
		if (report.FrameId <= KeeperFrame)
			return false;

		unsentProgress = report;
		return true;
	}

	uint KeeperFrame => unsentProgress?.FrameId ?? Keeper.Frame;

	/// <summary>Tells the shooter's client which frame the keeper's client has reached.</summary>
	public void SendProgress()
	{
		if (unsentProgress is not { } report)
			return;

		unsentProgress = null;
		CountShooterSeconds();
		Keeper.Frame = report.FrameId;
		Forward(Keeper, report);
	}

	void CountShooterSeconds()
	{
		shooterSeconds = Math.Max(shooterSeconds, Math.Min((double)Keeper.Frame / FrameRate, shooterSeconds + Now - progressedAt));
		progressedAt = Now;
	}

	/// <summary>How long the shooter's client has had to wait for the keeper's client in this round, in seconds.</summary>
	double KeeperDelay => Now - openedAt - shooterSeconds;

	/// <summary>
	/// Waits for the shot. The shooter loses the match if they don't shoot in time. The keeper loses it if their client keeps the shooter's
	/// client waiting for too long.
	/// </summary>
	void AwaitShot()
	{
		const double Soon = 0.1;
		CountShooterSeconds();
		var left = Math.Min(times.Turn.For(Shooter) - shooterSeconds, times.KeeperDelay.For(Keeper) - KeeperDelay);
		if (left > 0)
			After(Math.Max(left, Soon), AwaitShot);
		else
			Lose(shooterSeconds < times.Turn.For(Shooter) ? Keeper : Shooter);
	}

	/// <summary>Starts the shot, and waits until the keeper's client reports whether it was a goal.</summary>
	public void StartShot(SyncShootingCmdMsg shot, ShotPath path)
	{
		ShotCommand = shot;
		Path = path;
		Stakes.ExpireProposal(this);
		if (!IsBetweenPeople)
			return;

		CountShooterSeconds();
		times.Turn.Charge(Shooter, shooterSeconds);
		times.KeeperDelay.Charge(Keeper, KeeperDelay);
		AwaitReport(Keeper, after: path.Seconds);
	}

	/// <param name="after">
	/// How long it takes until the player's client can know the result of the shot, in seconds. The time limit for reporting the result starts
	/// after this time
	/// </param>
	void AwaitReport(Side side, double after)
	{
		(awaitedReporter, awaitedSince) = (side, Now + after);
		After(times.Report.For(side) + after, EndReportWait);
	}

	/// <summary>Waits until the shooter's client reports whether the shot was a goal.</summary>
	void AwaitShooterReport()
	{
		CountShooterSeconds();
		// The shooter's client may be late because it had to wait for the keeper's client. If the ball hasn't started to fly there yet, give the
		// client more time to report the result.
		AwaitReport(Shooter, after: Math.Max(0, (double)(flightFrame ?? 0) / FrameRate - shooterSeconds) + Path.Seconds);
	}

	/// <summary>Stops waiting for a player's report about the shot, because the time limit has passed.</summary>
	void EndReportWait()
	{
		times.Report.Charge(awaitedReporter!, Now - awaitedSince);
		if (Home.Report == null && Away.Report == null)
			Lose(awaitedReporter!);
		else
			Judge();
	}

	/// <summary>Whether the server currently accepts a report from this player about whether the shot was a goal.</summary>
	public bool MayReport(Side side) => IsRoundOpen && side.Report == null && (HasShot || !IsBetweenPeople);

	/// <summary>Receives a player's report about whether the shot was a goal.</summary>
	public void Report(Side side, bool isGoal)
	{
		if (!MayReport(side))
			return;

		side.Report = isGoal && (IsBetweenPeople || side == Keeper || CanGoIn);
		if (side == awaitedReporter)
			times.Report.Charge(side, Now - awaitedSince);
		if (IsBetweenPeople)
			JudgeIfAllReported();
		else if (openedAt + MinShotTime - Now is > 0 and var flying)
			After(flying, Judge);
		else
			Judge();
	}

	/// <summary>Whether a skill is active in this round. If so, the server can't predict the path of the ball.</summary>
	bool HasSkills => Home.Skills.Count + Away.Skills.Count > 0;

	bool CanGoIn => HasShot && (!Path.IsWide || HasSkills);

	/// <summary>Once all expected client reports have arrived, decides whether the shot was a goal.</summary>
	void JudgeIfAllReported()
	{
		if (!HasReportedOrLeft(Keeper))
			return;

		if (HasReportedOrLeft(Shooter))
			Judge();
		else if (awaitedReporter == Keeper)
			// The keeper's client has reported the result of the shot. The shooter may see the shot later, so give their client its own time limit.
			AwaitShooterReport();
	}

	static bool HasReportedOrLeft(Side side) => side.Report != null || side.IsAway;

	/// <summary>
	/// Decides whether the shot was a goal, and ends the round. If the clients disagree and the server can't decide, the shot is taken again.
	/// If this happens again in the same match, the match ends without a winner.
	/// </summary>
	void Judge()
	{
		var verdict = Verdict();
		// Don't suspect friends of cheating, because they can't win anything in a friendly match.
		if (IsBetweenPeople && !terms.Friendly)
			world.Matches.Disputes.RecordShot(Shooter, Keeper, verdict);
		if (verdict is { } isGoal)
			EndRound(isGoal);
		else if (wasDisputed)
			EndWithoutWinner();
		else
			RepeatShot();
	}

	/// <summary>Returns whether the shot was a goal, or null if the clients disagree and the server can't decide.</summary>
	bool? Verdict() =>
		Shooter.Report == Keeper.Report ? Keeper.Report
		: ServerVerdict ?? (Shooter.Report == null ? Keeper.Report : Keeper.Report == null ? Shooter.Report
			: world.Matches.Disputes.MoreCredible(Shooter, Keeper)?.Report);

	/// <summary>
	/// Whether the shot was a goal according to the server's own calculation. Usually null, because the server can't tell whether the keeper
	/// has saved the ball.
	/// </summary>
	bool? ServerVerdict => !IsBetweenPeople || HasSkills ? null
		: Path.IsWide ? false
		: Path.IsInGoal && !Keeper.Reach.Includes(Path) ? true
		: null;

	void RepeatShot()
	{
		(wasDisputed, isRepeated) = (true, true);
		SendDispute(isTakenAgain: true);
		After(times.RepeatDelay, Continue);
	}

	/// <summary>Cancels the match because the clients have disagreed about a shot for the second time.</summary>
	void EndWithoutWinner()
	{
		HasNoWinner = true;
		SendDispute(isTakenAgain: false);
		Cancel();
	}

	void SendDispute(bool isTakenAgain)
	{
		foreach (var side in new[] { Home, Away })
			side.Send(new WaitNextTurnMsg { NeedWaitNextTurn = isTakenAgain });
	}

	void EndRound(bool isGoal)
	{
		phase = Phase.Result;
		settledAt = Now;
		Shooter.Kicks.Add(isGoal);
		// If a robot shoots, the server doesn't know the path of the ball, so it never counts the shot as wide.
		var isWide = HasShot && !CanGoIn;
		Shooter.Statistics.EndRound(isShooter: true, isGoal, isWide);
		Keeper.Statistics.EndRound(isShooter: false, isGoal, isWide);
		if (Wind == null)
		{
			world.Matches.Recordings.Add(Shooter, Spot, isKeeper: false);
			world.Matches.Recordings.Add(Keeper, Spot, isKeeper: true);
		}

		foreach (var side in new[] { Home, Away })
			side.Send(new RoundFinishedMsg
			{
				RoundRet = new() { MyScore = (uint)side.Goals, OppScore = (uint)Other(side).Goals, IsGoal = isGoal },
			});
		if (IsBetweenPeople)
			After(times.LongestResult, Continue);
		else
			timeout?.Cancel();
	}

	/// <summary>Records that a player's client has started to show the result of the round.</summary>
	public void OnResultShown(Side side)
	{
		if (phase != Phase.Result)
			return;

		side.ShowsResult = true;
		if (!IsBetweenPeople)
			After(times.Result, Continue);
		else if ((Home.ShowsResult || Home.IsAway) && (Away.ShowsResult || Away.IsAway))
			After(Math.Min(times.Result, settledAt + times.LongestResult - Now), Continue);
	}

	public void OnResultSkipped(Side side)
	{
		if (phase != Phase.Result)
			return;

		side.IsReady = true;
		if (EveryoneIsReady)
			Continue();
	}

	void Continue()
	{
		if (Winner is { } winner)
			End(winner);
		else if (!IsInterrupted)
			OpenRound();
	}

	/// <summary>The player who has won the match, or null while the opponent can still catch up.</summary>
	Side? Winner => phase != Phase.Result ? null
		: Home.Goals > Away.Goals + ShotsLeft(Away) ? Home
		: Away.Goals > Home.Goals + ShotsLeft(Home) ? Away
		: null;

	/// <summary>Ends the match if one of the players has won it.</summary>
	public void EndIfDecided()
	{
		if (Winner is { } winner)
			End(winner);
	}

	int ShotsLeft(Side side) => MatchRule.ShotsLeft(terms.Rounds, side.Shots, Other(side).Shots);

	/// <summary>Handles a player's disconnect. Only a match between two human players waits for the player to return.</summary>
	public void OnDisconnected(Side side)
	{
		side.IsDisconnected = true;
		if (HasWaitedTooLong(side))
		{
			GiveUpWaiting(side);
			return;
		}
		if (IsBetweenPeople && Winner == null && side.Disconnects < times.MaxDisconnects)
		{
			AwaitReconnect(side);
			return;
		}
		if (IsBetweenPeople && Winner == null && Other(side).IsAway)
			Cancel();
		else if (IsBetweenPeople || terms.Friendly || Winner != null)
			Leave(side);
		else
		{
			side.HasLeft = true;
			if (IsCostlyBreak(side))
				LoseByAbsence(side);
			else
				Cancel();
		}
	}

	/// <summary>
	/// Disconnecting from a match against a robot only counts as a defeat if the player has done so at least this many times in the same week.
	/// </summary>
	const int CostlyBreaks = 3;

	bool IsCostlyBreak(Side side)
	{
		if (!HasBegun || side.Goals > Other(side).Goals)
			return false;

		var record = world.Players[side.Id].Matches;
		if (record.BreaksWeek != world.Leagues.Clock.Week)
			(record.BreaksWeek, record.Breaks) = (world.Leagues.Clock.Week, 0);
		return ++record.Breaks >= CostlyBreaks;
	}

	void AwaitReconnect(Side side)
	{
		side.Disconnects++;
		side.IsInHub = false;
		side.ReconnectTimer?.Cancel();
		side.ReconnectTimer = Later(MatchRule.ReconnectTimeout, () => GiveUpOn(static s => s is { IsAway: true, IsInHub: false }));
		SendPresence(side, isThere: false);
		if (!IsRoundOpen)
			return;

		// Start the round again if the shooter hasn't taken the shot yet. Also start it again if both players are disconnected, because neither
		// of them can report the result of the shot.
		if (!HasShot || Other(side).IsAway)
		{
			isRepeated = true;
			timeout?.Cancel();
		}
		else if (side == Keeper && side.Report == null)
		{
			// The shooter's client waits for the keeper's report. Send an empty one, because the keeper is disconnected.
			ReturnShot(side.Frame);
			Shooter.Send(new KeepingResultMsg { FrameId = side.Frame });
			JudgeIfAllReported();
		}
		else
			JudgeIfAllReported();
	}

	void SendPresence(Side side, bool isThere)
	{
		// Also change the connection state in the player's profile. If the opponent is disconnected, too, they miss the message below, but
		// receive the profile when they reconnect.
		(side.Card.IsOnline, side.Card.PingLevel) = (isThere, isThere ? E_PING_LEVEL.Epl5 : E_PING_LEVEL.Epl0);
		Other(side).Send(new PushPlayerDataMsg
		{
			Data = new() { Id = side.Id, IsOnline = side.Card.IsOnline, PingLevel = side.Card.PingLevel },
			PushMask = Profiles.Mask(PLAYER_DATA.PpPingLevel),
		});
	}

	/// <summary>Brings a reconnected player back into the match when the next round starts.</summary>
	public void OnReconnected(Side side)
	{
		if (phase == Phase.Over || !side.IsAway)
			return;

		side.IsDisconnected = false;
		side.ReconnectTimer!.Cancel();
		side.IsInHub = true;
		if (IsRoundOpen)
		{
			side.ReconnectTimer = Later(0.5, () => OnReconnected(side));
			return;
		}

		side.ReconnectTimer = null;
		side.IsReady = true;
		SendPresence(side, isThere: true);
		if (IsInterrupted)
			return;

		if (phase == Phase.Result)
			After(Math.Max(0, settledAt + MinResultTime - Now), Continue);
		else if (isRepeated || EveryoneIsReady)
			OpenRound();
	}

	/// <summary>Ends the match because a player has left it. The player who left loses, unless the match was already decided.</summary>
	public void Leave(Side side)
	{
		side.HasLeft = true;
		Lose(side);
	}

	void Lose(Side side)
	{
		if (phase == Phase.Over)
			return;

		// Tell the opponent's client whether the player gave up or lost the connection.
		if (Winner == null)
			SendPresence(side, isThere: side.HasGivenUp);

		endedBeforeFirstShot = !HasBegun;
		// Record that the player left early, because players who do this repeatedly can't play against strangers for a while. Don't record it if
		// the opponent is disconnected, or wins something because the player left.
		if (IsBetweenPeople && Winner == null && !Other(side).IsAway && (terms.Friendly || endedBeforeFirstShot))
			world.Matches.Acquaintances.NoteLeaver(side.Id);
		if (terms.Friendly && Winner == null)
		{
			Close();
			StoreEnd(Other(side));
			world.Matches.Result.SendResult(side, Other(side), terms, won: false);
			side.HasLeft = true;
			Other(side).Send(new OppCancelGame());
			WhenOver?.Invoke(this, null);
			return;
		}
		End(Winner ?? Other(side));
	}

	/// <summary>Ends the match with a defeat for the missing player, or cancels it if both players are missing.</summary>
	void GiveUpOn(Func<Side, bool> isMissing)
	{
		if (isMissing(Home) && isMissing(Away))
			Cancel();
		else
			LoseByAbsence(isMissing(Home) ? Home : Away);
	}

	/// <summary>Ends the match with a defeat for a missing player.</summary>
	void LoseByAbsence(Side side)
	{
		var isReached = side is { IsReachable: true, Session: not null };
		Lose(side);
		if (!isReached && !terms.Friendly)
			world.Mailbox.Post(world.Players[side.Id], MailKind.MatchMissed, []);
	}

	void Cancel()
	{
		Close();
		if (IsBetweenPeople)
			StoreEnd(null);
		foreach (var side in new[] { Home, Away })
		{
			world.Matches.GiveBack(side.Id);
			side.Send(new OppCancelGame());
		}
		WhenOver?.Invoke(this, null);
	}

	void End(Side winner)
	{
		var begun = HasBegun;
		Close();
		StoreEnd(winner);
		foreach (var side in new[] { Home, Away })
			if (side.IsInHub)
			{
				// Show the reconnected player the result, because the match has already ended.
				side.ReconnectTimer = null;
				setup.Restore(side);
			}
		if (begun || !IsBetweenPeople)
		{
			world.Matches.Result.Settle(this, winner);
			WhenOver?.Invoke(this, winner);
		}
		else
		{
			// The player who left loses their stake. The opponent only gets their own stake back.
			world.Matches.Result.Settle(Other(winner), winner, terms, won: false);
			world.Matches.GiveBack(winner.Id);
			winner.Send(new OppCancelGame());
		}
	}

	/// <summary>Stores the result of the match for disconnected players, who see it when they return.</summary>
	void StoreEnd(Side? winner)
	{
		finalWinner = winner;
		foreach (var side in new[] { Home, Away })
			if (side.IsDisconnected)
				world.Matches.KeepEnd(side.Id, this);
	}

	/// <summary>Shows the stored result to a player who was disconnected when the match ended.</summary>
	public void SendStoredEnd(Side side)
	{
		(side.ReconnectTimer, side.HasLeft) = (null, false);
		if (finalWinner == null || side == finalWinner && endedBeforeFirstShot)
		{
			side.Send(new OppCancelGame());
			return;
		}
		setup.Restore(side);
		world.Matches.Result.SendResult(side, Other(side), terms, won: side == finalWinner);
	}

	void Close()
	{
		phase = Phase.Over;
		timeout?.Cancel();
		silenceTimer?.Cancel();
		Home.ReconnectTimer?.Cancel();
		Away.ReconnectTimer?.Cancel();
		world.Matches.Remove(this);
	}

	/// <summary>Schedules the next step of the match, such as the end of a time limit. Cancels the step that was scheduled before.</summary>
	void After(double seconds, Action action)
	{
		timeout?.Cancel();
		timeout = Later(seconds, action);
	}

	Scheduler.Timer Later(double seconds, Action step) => world.Scheduler.After(seconds, () => Run(step));
}
