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
	const double ShortestShot = 3;

	/// <summary>Seconds for which a player sees how a round ended, although somebody waits for the next one.</summary>
	const double ShortestResult = 2;

	enum Phase { Introduction, Round, Result, Over }

	readonly World world;
	readonly MatchTerms terms;
	readonly MatchTimes times;
	Phase phase;
	Scheduler.Timer? alarm, pulse;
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
	public SyncShootingCmdMsg? Ball { get; private set; }

	public bool HasShot => Ball != null;

	/// <summary>Where it flies.</summary>
	public ShotPath Path { get; private set; }

	/// <summary>In which frame the shooter's game lets it fly, once he knows.</summary>
	uint? flightFrame;

	/// <summary>Until the shooter runs up. Then both games have taken their keys away, and what came later would bar the way of a ball that flies already.</summary>
	public uint LastSkillFrame => flightFrame + 1 ?? uint.MaxValue;

	/// <summary>The last frame of which the keeper's commands have told the shooter. His clock goes no further.</summary>
	uint lastHeard;

	/// <summary>Logic frames a second, in every game.</summary>
	public const int FrameRate = 30;

	/// <summary>Frames by which a command may be ahead of the keeper's last report. He may fix a kick for a second later, and reports every third frame.</summary>
	const int Ahead = FrameRate + 4;

	/// <summary>The last one that a command can mean now. Nobody's clock goes faster than time, and the shooter's waits for the keeper's.</summary>
	public uint LastFrame => Ahead + (IsBetweenPeople && Keeper.Report == null ? Math.Min(KeeperFrame, FramesOpen) : FramesOpen);

	/// <summary>How far the keeper's game is, as long as the shooter's has not heard of it.</summary>
	KeeperProgressMsg? untold;

	/// <summary>Both games begin to count a little after the round was opened here, and go on when the server stands still.</summary>
	uint FramesOpen => (uint)((world.Scheduler.MonotonicTime - openedUptime) * FrameRate / 1000);

	long openedUptime;

	/// <summary>Seconds for which the shooter's clock could go on. It stands still where he has heard nothing of the keeper's.</summary>
	double shooterSeconds;

	double progressedAt;

	/// <summary>Whose word on the ball is awaited, and since when.</summary>
	Side? speaker;

	double awaitedSince;

	/// <summary>Where the ball of the running round lies.</summary>
	public int Spot { get; private set; }

	/// <summary>Once a ball was kicked, who stays wins.</summary>
	public bool HasBegun => HasShot || wasDisputed || phase == Phase.Result || Home.Shots + Away.Shots > 1;

	double Now => world.Milliseconds / 1000.0;

	/// <summary>Who has won, once it is over; nobody if it came to nothing.</summary>
	Side? victor;

	/// <summary>The other one had gone before the first kick, so there was nothing to win.</summary>
	bool wasNeverPlayed;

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
	public void Do(Action step)
	{
		var wasOver = phase == Phase.Over;
		try
		{
			step();
		}
		catch
		{
			if (!wasOver)
				world.Scheduler.After(0, Void);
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
			Listen();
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
	void Listen()
	{
		bool IsSilent(Side side) => !side.IsAway && (side.Session is not { } session || world.Milliseconds - session.LastReceived > times.Silent * 1000);

		if (IsSilent(Home) || IsSilent(Away))
			GiveUpOn(IsSilent);
		else
			pulse = Later(times.Silent / 4, Listen);
	}

	/// <summary>The players have been introduced on this side.</summary>
	public void Introduced(Side side)
	{
		if (phase != Phase.Introduction)
			return;

		side.IsReady = true;
		if (EveryoneIsReady)
			OpenRound();
		else
			waitsSince ??= Now;
	}

	/// <summary>Since when one of them is ready for the first round, and the other one is not.</summary>
	double? waitsSince;

	/// <summary>The other one's game has had time enough. His own counts from the moment in which it tells that it is ready.</summary>
	public bool WaitsInVain(Side side)
	{
		// Seconds for which the line may hold that word up.
		const double Lag = 1;
		return phase == Phase.Introduction && side.CanGoOn && !Other(side).CanGoOn && Now - waitsSince > MatchRule.ReadyTimeout - Lag;
	}

	/// <summary>He has waited long enough, and may go as if they had never met. Whose link is broken could not come; else it is he who has left.</summary>
	public void GiveUpWaiting(Side side)
	{
		if (Other(side).IsAway)
			Void();
		else
			Miss(Other(side));
	}

	bool EveryoneIsReady => Home.CanGoOn && Away.CanGoOn;

	bool IsInterrupted => Home.IsAway || Away.IsAway;

	void OpenRound()
	{
		phase = Phase.Round;
		Ball = null;
		flightFrame = null;
		lastHeard = 0;
		shooterSeconds = 0;
		(untold, speaker) = (null, null);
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
				Remind(side);
		}
		isRepeated = false;

		// Both must get the same spot and wind, or they play two different shots.
		var keeping = Wind == null ? world.Matches.Recordings.For(Keeper, Shooter, Spot, isKeeper: true) : null;
		var shot = Wind == null ? world.Matches.Recordings.For(Shooter, Keeper, Spot, isKeeper: false) : null;
		Shooter.Send(new StartShootingMsg { ShooterPos = Spot, MyWindDir = Wind, HaveRobotData = keeping != null, OppRobotData = keeping });
		Keeper.Send(new StartKeepingMsg { ShooterPos = Spot, MyWindDir = Wind, HaveRobotData = shot != null, OppRobotData = shot });
		// What was paid for a kick counts also when it is taken again, from its first frame on and in both games, whatever each of them remembers.
		foreach (var use in Shooter.Skills.Concat(Keeper.Skills))
			foreach (var side in new[] { Home, Away })
				side.Send(new UseSkillMsg(use) { FrameId = 0 });
		if (IsBetweenPeople)
			AwaitShot();
		else
			alarm?.Cancel();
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
	public void Pass(Side from, IMessage command)
	{
		if (from == Keeper)
			TellProgress();
		if (from == Keeper && command is IGameCoreMessage timed)
			lastHeard = Math.Max(lastHeard, timed.FrameId = Math.Max(timed.FrameId, Keeper.Frame));
		Other(from).Send(command);
	}

	/// <summary>The shooter's own ball goes back to him with the frame that the keeper has fixed. In one that his game has left behind it would never fly.</summary>
	public void ReturnShot(uint frame)
	{
		if (Ball == null || flightFrame != null)
			return;

		TellProgress();
		flightFrame = Math.Max(frame, lastHeard);
		Shooter.Send(new SyncShootingCmdMsg(Ball) { FrameId = flightFrame.Value });
	}

	/// <summary>The keeper's game is so far. The shooter's hears of it as often as it can answer, and always before anything else from him.</summary>
	/// <returns>False if it has been there before: no clock goes back.</returns>
	public bool Progress(KeeperProgressMsg report)
	{
		if (report.FrameId <= KeeperFrame)
			return false;

		untold = report;
		return true;
	}

	uint KeeperFrame => untold?.FrameId ?? Keeper.Frame;

	/// <summary>Only what the shooter has heard of has brought him on.</summary>
	public void TellProgress()
	{
		if (untold is not { } report)
			return;

		untold = null;
		CountShooterSeconds();
		Keeper.Frame = report.FrameId;
		Pass(Keeper, report);
	}

	void CountShooterSeconds()
	{
		shooterSeconds = Math.Max(shooterSeconds, Math.Min((double)Keeper.Frame / FrameRate, shooterSeconds + Now - progressedAt));
		progressedAt = Now;
	}

	/// <summary>Seconds of the turn that the keeper's game has cost.</summary>
	double KeeperSeconds => Now - openedAt - shooterSeconds;

	/// <summary>It is up to the shooter, as long as the keeper's game lets his own go on. Each pays for his own time only.</summary>
	void AwaitShot()
	{
		const double Soon = 0.1;
		CountShooterSeconds();
		var left = Math.Min(times.Turn.For(Shooter) - shooterSeconds, times.Standstill.For(Keeper) - KeeperSeconds);
		if (left > 0)
			After(Math.Max(left, Soon), AwaitShot);
		else
			Lose(shooterSeconds < times.Turn.For(Shooter) ? Keeper : Shooter);
	}

	/// <summary>The shooter has kicked. Now the keeper is to tell how it went.</summary>
	public void Kick(SyncShootingCmdMsg shot, ShotPath path)
	{
		Ball = shot;
		Path = path;
		Stakes.Drop(this);
		if (!IsBetweenPeople)
			return;

		CountShooterSeconds();
		times.Turn.Charge(Shooter, shooterSeconds);
		times.Standstill.Charge(Keeper, KeeperSeconds);
		AwaitWord(Keeper, after: path.Seconds);
	}

	/// <param name="after">seconds until he can have seen what became of the ball</param>
	void AwaitWord(Side side, double after)
	{
		(speaker, awaitedSince) = (side, Now + after);
		After(times.Word.For(side) + after, EndWait);
	}

	/// <summary>Where the keeper's game has held up the shooter's, that one has yet to come to the frame in which the ball flies.</summary>
	void AwaitShootersWord()
	{
		CountShooterSeconds();
		AwaitWord(Shooter, after: Math.Max(0, (double)(flightFrame ?? 0) / FrameRate - shooterSeconds) + Path.Seconds);
	}

	/// <summary>He has not told. If nobody has, the ball is lost with him.</summary>
	void EndWait()
	{
		times.Word.Charge(speaker!, Now - awaitedSince);
		if (Home.Report == null && Away.Report == null)
			Lose(speaker!);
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
		if (side == speaker)
			times.Word.Charge(side, Now - awaitedSince);
		if (IsBetweenPeople)
			JudgeIfAllHaveSpoken();
		else if (openedAt + ShortestShot - Now is > 0 and var flying)
			After(flying, Judge);
		else
			Judge();
	}

	/// <summary>They can bend any ball.</summary>
	bool HasSkills => Home.Skills.Count + Away.Skills.Count > 0;

	bool CanGoIn => HasShot && (!Path.IsWide || HasSkills);

	/// <summary>Who is away has seen nothing. The shooter sees the ball only as far as the keeper lets him, so his time begins when that one has spoken.</summary>
	void JudgeIfAllHaveSpoken()
	{
		if (!HasSpoken(Keeper))
			return;

		if (HasSpoken(Shooter))
			Judge();
		else if (speaker == Keeper)
			AwaitShootersWord();
	}

	static bool HasSpoken(Side side) => side.Report != null || side.IsAway;

	void Judge()
	{
		var verdict = Verdict();
		// Friends choose each other, and have nothing to gain by a lie.
		if (IsBetweenPeople && !terms.Friendly)
			world.Matches.Disputes.Note(Shooter, Keeper, verdict);
		if (verdict is { } isGoal)
			Settle(isGoal);
		else if (wasDisputed)
			EndWithoutWinner();
		else
			TakeAgain();
	}

	/// <summary>What both say, or the only one who has seen it. A word against what the server knows counts for nothing, and the one of who has differed with many others less than the other one's.</summary>
	/// <returns>Null when nobody can tell which of the two is right.</returns>
	bool? Verdict() =>
		Shooter.Report == Keeper.Report ? Keeper.Report
		: Known ?? (Shooter.Report == null ? Keeper.Report : Keeper.Report == null ? Shooter.Report
			: world.Matches.Disputes.MoreCredible(Shooter, Keeper)?.Report);

	/// <summary>True for a ball that nobody can have held, false for one that flew past the goal. Mostly, and whenever a skill was used, nothing is known.</summary>
	bool? Known => !IsBetweenPeople || HasSkills ? null
		: Path.IsWide ? false
		: Path.IsInGoal && !Keeper.Reach.Includes(Path) ? true
		: null;

	void TakeAgain()
	{
		(wasDisputed, isRepeated) = (true, true);
		TellDispute(isTakenAgain: true);
		After(times.TakeAgain, GoOn);
	}

	/// <summary>It has happened before in this match, so one of the two games is not to be trusted.</summary>
	void EndWithoutWinner()
	{
		HasNoWinner = true;
		TellDispute(isTakenAgain: false);
		Void();
	}

	void TellDispute(bool isTakenAgain)
	{
		foreach (var side in new[] { Home, Away })
			side.Send(new WaitNextTurnMsg { NeedWaitNextTurn = isTakenAgain });
	}

	void Settle(bool isGoal)
	{
		phase = Phase.Result;
		settledAt = Now;
		Shooter.Kicks.Add(isGoal);
		Shooter.Statistics.EndRound(isShooter: true, isGoal);
		Keeper.Statistics.EndRound(isShooter: false, isGoal);
		if (Wind == null)
		{
			world.Matches.Recordings.Keep(Shooter, Spot, isKeeper: false);
			world.Matches.Recordings.Keep(Keeper, Spot, isKeeper: true);
		}

		foreach (var side in new[] { Home, Away })
			side.Send(new RoundFinishedMsg
			{
				RoundRet = new() { MyScore = (uint)side.Goals, OppScore = (uint)Other(side).Goals, IsGoal = isGoal },
			});
		if (IsBetweenPeople)
			After(times.LongestResult, GoOn);
		else
			alarm?.Cancel();
	}

	/// <summary>This side has begun to show the result; a tap or a few seconds end it.</summary>
	public void ShowsResult(Side side)
	{
		if (phase != Phase.Result)
			return;

		side.ShowsResult = true;
		if (!IsBetweenPeople)
			After(times.Result, GoOn);
		else if ((Home.ShowsResult || Home.IsAway) && (Away.ShowsResult || Away.IsAway))
			After(Math.Min(times.Result, settledAt + times.LongestResult - Now), GoOn);
	}

	public void HasSeenResult(Side side)
	{
		if (phase != Phase.Result)
			return;

		side.IsReady = true;
		if (EveryoneIsReady)
			GoOn();
	}

	void GoOn()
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
	public void LoseLink(Side side)
	{
		side.IsCutOff = true;
		if (WaitsInVain(side))
		{
			GiveUpWaiting(side);
			return;
		}
		if (IsBetweenPeople && Winner == null && side.Breaks < times.MostBreaks)
		{
			Await(side);
			return;
		}
		if (IsBetweenPeople && Winner == null && Other(side).IsAway)
			Void();
		else if (IsBetweenPeople || terms.Friendly || Winner != null)
			Leave(side);
		else
		{
			side.HasLeft = true;
			if (RunsAway(side))
				Miss(side);
			else
				Void();
		}
	}

	/// <summary>From so many times a week on it is a defeat.</summary>
	const int Habit = 3;

	bool RunsAway(Side side)
	{
		if (!HasBegun || side.Goals > Other(side).Goals)
			return false;

		var record = world.Players[side.Id].Matches;
		if (record.BreaksWeek != world.Leagues.Clock.Week)
			(record.BreaksWeek, record.Breaks) = (world.Leagues.Clock.Week, 0);
		return ++record.Breaks >= Habit;
	}

	void Await(Side side)
	{
		side.Breaks++;
		side.IsInHub = false;
		side.Absence?.Cancel();
		side.Absence = Later(MatchRule.ReconnectTimeout, () => GiveUpOn(static s => s is { IsAway: true, IsInHub: false }));
		TellPresence(side, isThere: false);
		if (!IsRoundOpen)
			return;

		// With both gone nobody is left to judge a ball.
		if (!HasShot || Other(side).IsAway)
		{
			isRepeated = true;
			alarm?.Cancel();
		}
		else if (side == Keeper && side.Report == null)
		{
			// The shooter's clock waits for a word from the keeper's; now his own game has to judge the ball.
			ReturnShot(side.Frame);
			Shooter.Send(new KeepingResultMsg { FrameId = side.Frame });
			JudgeIfAllHaveSpoken();
		}
		else
			JudgeIfAllHaveSpoken();
	}

	void TellPresence(Side side, bool isThere)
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
	public void Return(Side side)
	{
		if (phase == Phase.Over || !side.IsAway)
			return;

		side.IsCutOff = false;
		side.Absence!.Cancel();
		side.IsInHub = true;
		if (IsRoundOpen)
		{
			side.Absence = Later(0.5, () => Return(side));
			return;
		}

		side.Absence = null;
		side.IsReady = true;
		TellPresence(side, isThere: true);
		if (IsInterrupted)
			return;

		if (phase == Phase.Result)
			After(Math.Max(0, settledAt + ShortestResult - Now), GoOn);
		else if (isRepeated || EveryoneIsReady)
			OpenRound();
	}

	/// <summary>Who comes back has forgotten where and whom he plays, and how it stands.</summary>
	void Remind(Side side)
	{
		side.IsInHub = false;
		if (terms.Friendly)
			Introduce(side);
		else
		{
			side.Send(new HandleStadiumsMsg { StadiumId = terms.Stadium.Id });
			ShowPlayers(side);
			TellBefore(side);
		}
		side.Send(new FightStateMsg { PLayer1Id = Home.Id, Player1RoundResults = { Home.Kicks }, Player2ID = Away.Id, Player2RoundResults = { Away.Kicks } });
		if (side.Session is { } session)
			world.Profiles.Push(session, PLAYER_DATA.PpCoin);
		Stakes.Remind(this, side);
	}

	/// <summary>What he had before the match. From there on his game reckons what it brings or costs.</summary>
	void TellBefore(Side side)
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
			TellPresence(side, isThere: side.HasGivenUp);

		wasNeverPlayed = !HasBegun;
		// Who goes because the other one's link is broken has not run away.
		if (IsBetweenPeople && Winner == null && !Other(side).IsAway && (terms.Friendly || wasNeverPlayed))
			world.Matches.Acquaintances.NoteLeaver(side.Id);
		if (terms.Friendly && Winner == null)
		{
			Close();
			KeepEnd(Other(side));
			world.Matches.Result.Tell(side, Other(side), terms, won: false);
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
			Void();
		else
			Miss(isMissing(Home) ? Home : Away);
	}

	/// <summary>He loses because he was not there. If he cannot be told now, a letter tells him.</summary>
	void Miss(Side side)
	{
		var isReached = side is { IsReachable: true, Session: not null };
		Lose(side);
		if (!isReached && !terms.Friendly)
			world.Mailbox.Post(world.Players[side.Id], MailKind.MatchMissed, []);
	}

	void Void()
	{
		Close();
		if (IsBetweenPeople)
			KeepEnd(null);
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
		KeepEnd(winner);
		foreach (var side in new[] { Home, Away })
			if (side.IsInHub)
			{
				// The match was decided before he could join it again. He is to see how.
				side.Absence = null;
				Remind(side);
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
	void KeepEnd(Side? winner)
	{
		victor = winner;
		foreach (var side in new[] { Home, Away })
			if (side.IsCutOff)
				world.Matches.KeepEnd(side.Id, this);
	}

	/// <summary>He was cut off when it ended, and has come back.</summary>
	public void ShowEnd(Side side)
	{
		(side.Absence, side.HasLeft) = (null, false);
		if (victor == null || side == victor && wasNeverPlayed)
		{
			side.Send(new OppCancelGame());
			return;
		}
		Remind(side);
		world.Matches.Result.Tell(side, Other(side), terms, won: side == victor);
	}

	void Close()
	{
		phase = Phase.Over;
		alarm?.Cancel();
		pulse?.Cancel();
		Home.Absence?.Cancel();
		Away.Absence?.Cancel();
		world.Matches.Remove(this);
	}

	/// <summary>One thing at a time can be waited for.</summary>
	void After(double seconds, Action action)
	{
		alarm?.Cancel();
		alarm = Later(seconds, action);
	}

	Scheduler.Timer Later(double seconds, Action step) => world.Scheduler.After(seconds, () => Do(step));
}
