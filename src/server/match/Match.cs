using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>
/// Leads one duel: introduction, rounds, end. The players tell how each ball went, against a robot the person alone. Where two
/// people differ, neither is simply believed; see <see cref="Verdict"/>.
/// </summary>
sealed class Match
{
	/// <summary>Against a robot: seconds from the opening of a round in which no ball can have reached the goal.</summary>
	const double MinShotTime = 3;

	/// <summary>Seconds for which a player sees how a round ended, although somebody waits for the next one.</summary>
	const double MinResultTime = 2;

	enum Phase { Introduction, Round, Result, Over }

	readonly World world;
	readonly MatchTerms terms;
	readonly MatchTimes times;
	Phase phase;
	Scheduler.Timer? timeout, silenceTimer;
	double openedAt, settledAt;

	/// <summary>The round came to nothing, and the same player takes its kick again.</summary>
	bool isRepeated;

	/// <summary>The two have told of two different balls, and nobody could know which one was true.</summary>
	bool wasDisputed;

	/// <summary>That has happened twice, and ended the match.</summary>
	public bool HasNoWinner { get; private set; }

	/// <summary>Null on still days.</summary>
	public MsgVector3? Wind { get; private set; }

	public Side Home { get; }

	public Side Away { get; }

	public Side Shooter { get; private set; }

	public Side Keeper => Other(Shooter);

	public MatchTerms Terms => terms;

	public Stakes Stakes { get; } = new();

	public bool IsBetweenPeople => !Home.IsRobot && !Away.IsRobot;

	/// <summary>Whether one more shot of each player can decide the match.</summary>
	public bool IsAboutToEnd => MatchRule.IsDecided(terms.Rounds, [.. Home.Kicks, true], [.. Away.Kicks, false])
		|| MatchRule.IsDecided(terms.Rounds, [.. Home.Kicks, false], [.. Away.Kicks, true]);

	/// <summary>A shot can fly: commands of the round may pass.</summary>
	public bool IsRoundOpen => phase == Phase.Round && !isRepeated;

	/// <summary>The kick of the running round, as the shooter has made it.</summary>
	public SyncShootingCmdMsg? ShotCommand { get; private set; }

	public bool HasShot => ShotCommand != null;

	/// <summary>Where it flies.</summary>
	public ShotPath Path { get; private set; }

	/// <summary>In which frame the shooter's game lets it fly, once he knows.</summary>
	uint? flightFrame;

	/// <summary>Until the shooter runs up. Then both games have taken their keys away, and what came later would bar the way of a ball that flies already.</summary>
	public uint LastSkillFrame => flightFrame + 1 ?? uint.MaxValue;

	/// <summary>The last frame of which the keeper's commands have told the shooter. His clock goes no further.</summary>
	uint lastForwardedFrame;

	/// <summary>Logic frames a second, in every game.</summary>
	public const int FrameRate = 30;

	/// <summary>Frames by which a command may be ahead of the keeper's last report. He may fix a kick for a second later, and reports every third frame.</summary>
	const int MaxLead = FrameRate + 4;

	/// <summary>The last one that a command can mean now. Nobody's clock goes faster than time, and the shooter's waits for the keeper's.</summary>
	public uint LastFrame => MaxLead + (IsBetweenPeople && Keeper.Report == null ? Math.Min(KeeperFrame, FramesOpen) : FramesOpen);

	/// <summary>How far the keeper's game is, as long as the shooter's has not heard of it.</summary>
	KeeperProgressMsg? unsentProgress;

	/// <summary>Both games begin to count a little after the round was opened here, and go on when the server stands still.</summary>
	uint FramesOpen => (uint)((world.Scheduler.MonotonicTime - openedUptime) * FrameRate / 1000);

	long openedUptime;

	/// <summary>Seconds for which the shooter's clock could go on. It stands still where he has heard nothing of the keeper's.</summary>
	double shooterSeconds;

	double progressedAt;

	/// <summary>Whose word on the ball is awaited, and since when.</summary>
	Side? awaitedReporter;

	double awaitedSince;

	/// <summary>Where the ball of the running round lies.</summary>
	public int Spot { get; private set; }

	/// <summary>Once a ball was kicked, who stays wins.</summary>
	public bool HasBegun => HasShot || wasDisputed || phase == Phase.Result || Home.Shots + Away.Shots > 1;

	double Now => world.Milliseconds / 1000.0;

	/// <summary>Who has won, once it is over; nobody if it came to nothing.</summary>
	Side? finalWinner;

	/// <summary>The other one had gone before the first kick, so there was nothing to win.</summary>
	bool endedBeforeFirstShot;

	/// <summary>Runs at the end, with the winner, or nobody if the match was broken off.</summary>
	public Action<Match, Side?>? WhenOver { get; set; }

	public Match(World world, MatchTerms terms, Side home, Side away)
	{
		this.world = world;
		this.terms = terms;
		times = world.Matches.Times;
		Home = home;
		Away = away;
		Shooter = away;
		home.IsHome = true;
	}

	public Side Side(uint player) => Home.Id == player ? Home : Away;

	public Side Other(Side side) => side == Home ? Away : Home;

	/// <summary>Takes a step of the match. One that fails leaves it half changed: then it is broken off, and both hear of it.</summary>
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
		Introduce(Home);
		Introduce(Away);
		if (IsBetweenPeople)
		{
			After(times.Ready, () => GiveUpOn(s => !s.IsReady));
			CheckSilence();
		}
	}

	/// <summary>Tells him whom he meets, and on which terms.</summary>
	void Introduce(Side side)
	{
		// To a friendly match the game opens the view only now that reads the rest.
		if (terms.Friendly)
			side.Send(new StartInviteMatch { StadiumId = terms.Stadium.Id, RoundCount = (uint)terms.Rounds });
		ShowPlayers(side);
		side.Send(new StartGameMsg { HomeType = side == Home ? HomeType.Home : HomeType.Visit, InviteFightCanUseSkill = terms.Skills, Addfans = side.AtStake });
	}

	/// <summary>Completely each time: the game forgets the opponent after a match. Both games must reckon the same ball from what the two are good at.</summary>
	void ShowPlayers(Side side)
	{
		side.Send(new PushPlayerDataMsg { Data = Other(side).Card, PushMask = Matches.OpponentMask });
		side.Send(new PushPlayerDataMsg { Data = new() { Id = side.Id, Attributes = side.Card.Attributes }, PushMask = Profiles.Mask(PLAYER_DATA.PpAttributes) });
	}

	/// <summary>A person who gives no sign of life must not leave the other one hanging.</summary>
	void CheckSilence()
	{
		bool IsSilent(Side side) => !side.IsAway && (side.Session is not { } session || world.Milliseconds - session.LastReceived > times.MaxSilence * 1000);

		if (IsSilent(Home) || IsSilent(Away))
			GiveUpOn(IsSilent);
		else
			silenceTimer = Later(times.MaxSilence / 4, CheckSilence);
	}

	/// <summary>The players have been introduced on this side.</summary>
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

	/// <summary>Since when one of them is ready for the first round, and the other one is not.</summary>
	double? oneReadySince;

	/// <summary>The other one's game has had time enough. His own counts from the moment in which it tells that it is ready.</summary>
	public bool HasWaitedTooLong(Side side)
	{
		// Seconds for which the line may hold that word up.
		const double Lag = 1;
		return phase == Phase.Introduction && side.CanGoOn && !Other(side).CanGoOn && Now - oneReadySince > MatchRule.ReadyTimeout - Lag;
	}

	/// <summary>He has waited long enough, and may go as if they had never met. Whose link is broken could not come; else it is he who has left.</summary>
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
			Wind = DrawWind();
		}
		foreach (var side in new[] { Home, Away })
		{
			side.BeginRound(isRepeated);
			if (side.IsInHub)
				RestoreClient(side);
		}
		isRepeated = false;

		// Both must get the same spot and wind, or they play two different shots.
		var keeping = Wind == null ? world.Matches.Recordings.Find(Keeper, Shooter, Spot, isKeeper: true) : null;
		var shot = Wind == null ? world.Matches.Recordings.Find(Shooter, Keeper, Spot, isKeeper: false) : null;
		Shooter.Send(new StartShootingMsg { ShooterPos = Spot, MyWindDir = Wind, HaveRobotData = keeping != null, OppRobotData = keeping });
		Keeper.Send(new StartKeepingMsg { ShooterPos = Spot, MyWindDir = Wind, HaveRobotData = shot != null, OppRobotData = shot });
		// What was paid for a kick counts also when it is taken again, from its first frame on and in both games, whatever each of them remembers.
		foreach (var use in Shooter.Skills.Concat(Keeper.Skills))
			foreach (var side in new[] { Home, Away })
				side.Send(new UseSkillMsg(use) { FrameId = 0 });
		if (IsBetweenPeople)
			AwaitShot();
		else
			timeout?.Cancel();
	}

	MsgVector3? DrawWind()
	{
		var stadium = terms.Stadium;
		if (!terms.Wind)
			return null;

		// Friends who have agreed on wind get it, even in a stadium that knows none.
		if (terms.Friendly)
			stadium = world.Catalogues.Stadiums.Message.Stadiums.FirstOrDefault(s => s.Id >= stadium.Id && s.MyMaxWind > 0) ?? stadium;
		else if (stadium.MyMaxWind <= 0 || world.Random.NextDouble() >= stadium.WindChance)
			return null;

		var strength = stadium.MyMinWind + world.Random.NextSingle() * (stadium.MyMaxWind - stadium.MyMinWind);
		var (sin, cos) = MathF.SinCos(world.Random.NextSingle() * MathF.Tau);
		return new() { X = strength * cos, Z = strength * sin };
	}

	/// <summary>Hands a command on to the other player. None from the keeper names a frame that his game has left behind: there the shooter's clock would stand still.</summary>
	public void Forward(Side from, IMessage command)
	{
		if (from == Keeper)
			SendProgress();
		if (from == Keeper && command is IGameCoreMessage timed)
			lastForwardedFrame = Math.Max(lastForwardedFrame, timed.FrameId = Math.Max(timed.FrameId, Keeper.Frame));
		Other(from).Send(command);
	}

	/// <summary>The shooter's own ball goes back to him with the frame that the keeper has fixed. In one that his game has left behind it would never fly.</summary>
	public void ReturnShot(uint frame)
	{
		if (ShotCommand == null || flightFrame != null)
			return;

		SendProgress();
		flightFrame = Math.Max(frame, lastForwardedFrame);
		Shooter.Send(new SyncShootingCmdMsg(ShotCommand) { FrameId = flightFrame.Value });
	}

	/// <summary>The keeper's game is so far. The shooter's hears of it as often as it can answer, and always before anything else from him.</summary>
	/// <returns>False if it has been there before: no clock goes back.</returns>
	public bool AcceptProgress(KeeperProgressMsg report)
	{
		if (report.FrameId <= KeeperFrame)
			return false;

		unsentProgress = report;
		return true;
	}

	uint KeeperFrame => unsentProgress?.FrameId ?? Keeper.Frame;

	/// <summary>Only what the shooter has heard of has brought him on.</summary>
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

	/// <summary>Seconds of the turn that the keeper's game has cost.</summary>
	double KeeperDelay => Now - openedAt - shooterSeconds;

	/// <summary>It is up to the shooter, as long as the keeper's game lets his own go on. Each pays for his own time only.</summary>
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

	/// <summary>The shooter has kicked. Now the keeper is to tell how it went.</summary>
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

	/// <param name="after">seconds until he can have seen what became of the ball</param>
	void AwaitReport(Side side, double after)
	{
		(awaitedReporter, awaitedSince) = (side, Now + after);
		After(times.Report.For(side) + after, EndReportWait);
	}

	/// <summary>Where the keeper's game has held up the shooter's, that one has yet to come to the frame in which the ball flies.</summary>
	void AwaitShooterReport()
	{
		CountShooterSeconds();
		AwaitReport(Shooter, after: Math.Max(0, (double)(flightFrame ?? 0) / FrameRate - shooterSeconds) + Path.Seconds);
	}

	/// <summary>He has not told. If nobody has, the ball is lost with him.</summary>
	void EndReportWait()
	{
		times.Report.Charge(awaitedReporter!, Now - awaitedSince);
		if (Home.Report == null && Away.Report == null)
			Lose(awaitedReporter!);
		else
			Judge();
	}

	/// <summary>Between people nobody can tell of a ball that was not shot.</summary>
	public bool MayReport(Side side) => IsRoundOpen && side.Report == null && (HasShot || !IsBetweenPeople);

	/// <summary>The first word counts.</summary>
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

	/// <summary>They can bend any ball.</summary>
	bool HasSkills => Home.Skills.Count + Away.Skills.Count > 0;

	bool CanGoIn => HasShot && (!Path.IsWide || HasSkills);

	/// <summary>Who is away has seen nothing. The shooter sees the ball only as far as the keeper lets him, so his time begins when that one has spoken.</summary>
	void JudgeIfAllReported()
	{
		if (!HasReportedOrLeft(Keeper))
			return;

		if (HasReportedOrLeft(Shooter))
			Judge();
		else if (awaitedReporter == Keeper)
			AwaitShooterReport();
	}

	static bool HasReportedOrLeft(Side side) => side.Report != null || side.IsAway;

	void Judge()
	{
		var verdict = Verdict();
		// Friends choose each other, and have nothing to gain by a lie.
		if (IsBetweenPeople && !terms.Friendly)
			world.Matches.Disputes.RecordShot(Shooter, Keeper, verdict);
		if (verdict is { } isGoal)
			EndRound(isGoal);
		else if (wasDisputed)
			EndWithoutWinner();
		else
			RepeatShot();
	}

	/// <summary>What both say, or the only one who has seen it. A word against what the server knows counts for nothing, and the one of who has differed with many others less than the other one's.</summary>
	/// <returns>Null when nobody can tell which of the two is right.</returns>
	bool? Verdict() =>
		Shooter.Report == Keeper.Report ? Keeper.Report
		: ServerVerdict ?? (Shooter.Report == null ? Keeper.Report : Keeper.Report == null ? Shooter.Report
			: world.Matches.Disputes.MoreCredible(Shooter, Keeper)?.Report);

	/// <summary>True for a ball that nobody can have held, false for one that flew past the goal. Mostly, and whenever a skill was used, nothing is known.</summary>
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

	/// <summary>It has happened before in this match, so one of the two games is not to be trusted.</summary>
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
		Shooter.Statistics.EndRound(isShooter: true, isGoal);
		Keeper.Statistics.EndRound(isShooter: false, isGoal);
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

	/// <summary>This side has begun to show the result; a tap or a few seconds end it.</summary>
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

	/// <summary>Who can no longer be caught up with, once a round is settled.</summary>
	Side? Winner => phase != Phase.Result ? null
		: Home.Goals > Away.Goals + ShotsLeft(Away) ? Home
		: Away.Goals > Home.Goals + ShotsLeft(Home) ? Away
		: null;

	/// <summary>A match whose last ball has been played counts, whoever is still there to see it.</summary>
	public void EndIfDecided()
	{
		if (Winner is { } winner)
			End(winner);
	}

	int ShotsLeft(Side side) => MatchRule.ShotsLeft(terms.Rounds, side.Shots, Other(side).Shots);

	/// <summary>
	/// His link is gone. Between people the match waits a while for him. Against a robot it costs him nothing, unless he makes a
	/// habit of going when he does not lead.
	/// </summary>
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

	/// <summary>From so many times a week on it is a defeat.</summary>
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

		// With both gone nobody is left to judge a ball.
		if (!HasShot || Other(side).IsAway)
		{
			isRepeated = true;
			timeout?.Cancel();
		}
		else if (side == Keeper && side.Report == null)
		{
			// The shooter's clock waits for a word from the keeper's; now his own game has to judge the ball.
			ReturnShot(side.Frame);
			Shooter.Send(new KeepingResultMsg { FrameId = side.Frame });
			JudgeIfAllReported();
		}
		else
			JudgeIfAllReported();
	}

	void SendPresence(Side side, bool isThere)
	{
		// Who is away himself reads it on the card that he gets when he is back.
		(side.Card.IsOnline, side.Card.PingLevel) = (isThere, isThere ? E_PING_LEVEL.Epl5 : E_PING_LEVEL.Epl0);
		Other(side).Send(new PushPlayerDataMsg
		{
			Data = new() { Id = side.Id, IsOnline = side.Card.IsOnline, PingLevel = side.Card.PingLevel },
			PushMask = Profiles.Mask(PLAYER_DATA.PpPingLevel),
		});
	}

	/// <summary>His game waits for the match. A ball that is still on its way comes to its end first.</summary>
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

	/// <summary>Who comes back has forgotten where and whom he plays, and how it stands.</summary>
	void RestoreClient(Side side)
	{
		side.IsInHub = false;
		if (terms.Friendly)
			Introduce(side);
		else
		{
			side.Send(new HandleStadiumsMsg { StadiumId = terms.Stadium.Id });
			ShowPlayers(side);
			SendBalanceBeforeMatch(side);
		}
		side.Send(new FightStateMsg { PLayer1Id = Home.Id, Player1RoundResults = { Home.Kicks }, Player2ID = Away.Id, Player2RoundResults = { Away.Kicks } });
		if (side.Session is { } session)
			world.Profiles.Push(session, PLAYER_DATA.PpCoin);
		Stakes.ResendRaises(this, side);
	}

	/// <summary>What he had before the match. From there on his game reckons what it brings or costs.</summary>
	void SendBalanceBeforeMatch(Side side)
	{
		var (coins, record) = (world.Players[side.Id].Coins, world.Players[side.Id].Matches);
		// Without a stake the match is over, or there is nothing to win in it.
		var spent = record.Stake?.Coins ?? (side.AtStake && record.Last is { } last ? last.Won ? -last.Coins - Stakes.Raised(this) : last.Coins : 0);
		side.Send(new PushPlayerDataMsg
		{
			Data = new() { Id = side.Id, Fans = (uint)side.Fans, CoinCount = (uint)Math.Max(0, coins + spent) },
			PushMask = Profiles.Mask(PLAYER_DATA.PpFans, PLAYER_DATA.PpCoin),
		});
	}

	/// <summary>
	/// Unless the match is decided, he loses as in a defeat, whether or not the other one is there. That one wins, but before the first
	/// kick only gets his stake back.
	/// </summary>
	public void Leave(Side side)
	{
		side.HasLeft = true;
		Lose(side);
	}

	void Lose(Side side)
	{
		if (phase == Phase.Over)
			return;

		// The other one's game says how it ended. Whose link or game has failed has not given up.
		if (Winner == null)
			SendPresence(side, isThere: side.HasGivenUp);

		endedBeforeFirstShot = !HasBegun;
		// Who goes because the other one's link is broken has not run away.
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

	/// <summary>Who was only silent may still have his link, and hears how it ended.</summary>
	void GiveUpOn(Func<Side, bool> isMissing)
	{
		if (isMissing(Home) && isMissing(Away))
			Cancel();
		else
			LoseByAbsence(isMissing(Home) ? Home : Away);
	}

	/// <summary>He loses because he was not there. If he cannot be told now, a letter tells him.</summary>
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
				// The match was decided before he could join it again. He is to see how.
				side.ReconnectTimer = null;
				RestoreClient(side);
			}
		if (begun || !IsBetweenPeople)
		{
			world.Matches.Result.Settle(this, winner);
			WhenOver?.Invoke(this, winner);
		}
		else
		{
			// Who left pays all the same; who stayed only gets his stake back.
			world.Matches.Result.Settle(Other(winner), winner, terms, won: false);
			world.Matches.GiveBack(winner.Id);
			winner.Send(new OppCancelGame());
		}
	}

	/// <summary>Who is cut off sees it when he is back.</summary>
	void StoreEnd(Side? winner)
	{
		finalWinner = winner;
		foreach (var side in new[] { Home, Away })
			if (side.IsDisconnected)
				world.Matches.KeepEnd(side.Id, this);
	}

	/// <summary>He was cut off when it ended, and has come back.</summary>
	public void SendStoredEnd(Side side)
	{
		(side.ReconnectTimer, side.HasLeft) = (null, false);
		if (finalWinner == null || side == finalWinner && endedBeforeFirstShot)
		{
			side.Send(new OppCancelGame());
			return;
		}
		RestoreClient(side);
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

	/// <summary>One thing at a time can be waited for.</summary>
	void After(double seconds, Action action)
	{
		timeout?.Cancel();
		timeout = Later(seconds, action);
	}

	Scheduler.Timer Later(double seconds, Action step) => world.Scheduler.After(seconds, () => Run(step));
}
