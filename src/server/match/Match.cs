using Zt4Proto;

namespace Server;

/// <summary>
/// Leads one duel: introduction, rounds, end. It simulates no ball: the keeper's report settles a round,
/// the shooter's only if none comes, and against a robot the person's own.
/// </summary>
sealed class Match
{
	/// <summary>Seconds from the opening of a round in which no ball can have reached the goal.</summary>
	const double ShortestShot = 1;

	enum Phase { Introduction, Round, Result, Over }

	readonly World world;
	readonly MatchTerms terms;
	readonly MatchTimes times;
	Phase phase;
	Agenda.Alarm? alarm, pulse;
	double openedAt, settledAt;

	public Side Home { get; }

	public Side Away { get; }

	public Side Shooter { get; private set; }

	public Side Keeper => Other(Shooter);

	public MatchTerms Terms => terms;

	public Stakes Stakes { get; } = new();

	public bool IsBetweenPeople => !Home.IsRobot && !Away.IsRobot;

	/// <summary>A shot can fly: commands of the round may pass.</summary>
	public bool IsRoundOpen => phase == Phase.Round;

	public bool HasShot { get; set; }

	/// <summary>Where the ball of the running round lies.</summary>
	public int Spot { get; private set; }

	/// <summary>Once a ball was kicked, who stays wins.</summary>
	bool HasBegun => HasShot || phase == Phase.Result || Home.Shots + Away.Shots > 1;

	double Now => world.Milliseconds / 1000.0;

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

	/// <summary>Tells both who meets whom. The opponent's data must be complete each time: the game forgets them after a match.</summary>
	public void Start()
	{
		foreach (var side in new[] { Home, Away })
		{
			side.Send(new PushPlayerDataMsg { Data = Other(side).Card, PushMask = Matches.OpponentMask });
			side.Send(new StartGameMsg { HomeType = side == Home ? HomeType.Home : HomeType.Visit, InviteFightCanUseSkill = terms.Skills });
		}
		if (IsBetweenPeople)
		{
			After(times.Ready, () => GiveUpOn(s => !s.IsReady));
			Listen();
		}
	}

	/// <summary>A person who gives no sign of life must not leave the other one hanging.</summary>
	void Listen()
	{
		bool IsSilent(Side side) => side.Session is not { } session || world.Milliseconds - session.LastHeard > times.Silent * 1000;

		if (IsSilent(Home) || IsSilent(Away))
			GiveUpOn(IsSilent);
		else
			pulse = world.Agenda.In(times.Silent / 4, Listen);
	}

	/// <summary>The players have been introduced on this side.</summary>
	public void Introduced(Side side)
	{
		if (phase != Phase.Introduction)
			return;

		side.IsReady = true;
		if (EveryoneIsReady)
			OpenRound();
	}

	bool EveryoneIsReady => (Home.IsReady || Home.IsRobot) && (Away.IsReady || Away.IsRobot);

	void OpenRound()
	{
		phase = Phase.Round;
		HasShot = false;
		openedAt = Now;
		Shooter = Other(Shooter);
		Shooter.Shots++;
		foreach (var side in new[] { Home, Away })
		{
			side.IsReady = side.ShowsResult = false;
			side.Report = null;
			side.SkillsUsed = 0;
			side.Deeds.BeginRound();
		}

		// Both must get the same spot and wind, or they play two different shots.
		Spot = (int)terms.Stadium.KickSpotList[world.Random.Next(terms.Stadium.KickSpotList.Count)];
		var wind = Wind();
		Shooter.Send(new StartShootingMsg { ShooterPos = Spot, MyWindDir = wind });
		Keeper.Send(new StartKeepingMsg { ShooterPos = Spot, MyWindDir = wind });
		if (IsBetweenPeople)
			After(times.Turn, () => GiveUpOn(s => s.Report == null));
		else
			alarm?.Cancel();
	}

	MsgVector3? Wind()
	{
		var stadium = terms.Stadium;
		if (!terms.Wind || stadium.MyMaxWind <= 0 || world.Random.NextDouble() >= stadium.WindChance)
			return null;

		var strength = stadium.MyMinWind + world.Random.NextSingle() * (stadium.MyMaxWind - stadium.MyMinWind);
		var (sin, cos) = MathF.SinCos(world.Random.NextSingle() * MathF.Tau);
		return new() { X = strength * cos, Z = strength * sin };
	}

	/// <summary>The first word counts.</summary>
	public void Report(Side side, bool isGoal)
	{
		if (phase != Phase.Round || side.Report != null)
			return;

		side.Report = isGoal;
		var flying = openedAt + ShortestShot - Now;
		if (flying > 0)
			After(flying, Judge);
		else
			Judge();
	}

	void Judge()
	{
		if (!IsBetweenPeople)
			Settle((Shooter.Report ?? Keeper.Report)!.Value);
		else if (Shooter.Report != null && Keeper.Report is { } seen)
			Settle(seen);
		else
			// The slower one may not have kicked yet: the verdict would reset his clock.
			After(Keeper.Report != null ? times.AfterKeeper : times.AfterShooter, () => Settle((Keeper.Report ?? Shooter.Report)!.Value));
	}

	void Settle(bool isGoal)
	{
		phase = Phase.Result;
		settledAt = Now;
		if (isGoal)
			Shooter.Goals++;
		Shooter.Deeds.EndRound(isShooter: true, isGoal);
		Keeper.Deeds.EndRound(isShooter: false, isGoal);
		if (IsBetweenPeople)
			world.Matches.Honesty.Note(Shooter, Keeper);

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
		else if (Home.ShowsResult && Away.ShowsResult)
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
		else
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

	/// <summary>After the regular rounds a side that is one shot behind has that one left.</summary>
	int ShotsLeft(Side side) => side.Shots < terms.Rounds ? terms.Rounds - side.Shots : Other(side).Shots > side.Shots ? 1 : 0;

	/// <summary>
	/// His link is gone. Against a robot that costs him nothing; a person must not be kept from his win so, and has it as if the
	/// other had left.
	/// </summary>
	public void LoseLink(Side side)
	{
		side.HasLeft = true;
		if (IsBetweenPeople || terms.Friendly || Winner != null)
			Leave(side);
		else
			Void();
	}

	/// <summary>Unless the match is decided, he loses as in a defeat. The other wins, but before the first kick only gets his stake back.</summary>
	public void Leave(Side side)
	{
		if (phase == Phase.Over)
			return;

		side.HasLeft = true;
		if (terms.Friendly)
		{
			Close();
			Other(side).Send(new OppCancelGame());
			WhenOver?.Invoke(this, null);
			return;
		}
		End(Winner ?? Other(side));
	}

	void GiveUpOn(Func<Side, bool> isMissing)
	{
		if (isMissing(Home) && isMissing(Away))
			Void();
		else
			Leave(isMissing(Home) ? Home : Away);
	}

	void Void()
	{
		Close();
		foreach (var side in new[] { Home, Away })
		{
			world.Matches.GiveBack(side.Id);
			side.Send(new OppCancelGame());
		}
	}

	void End(Side winner)
	{
		var begun = HasBegun;
		Close();
		if (begun || !IsBetweenPeople)
		{
			world.Matches.Result.Settle(this, winner);
			WhenOver?.Invoke(this, winner);
		}
		else
		{
			// Who left pays all the same; who stayed only gets his stake back.
			world.Matches.Result.Book(Other(winner), winner, terms, won: false);
			world.Matches.GiveBack(winner.Id);
			winner.Send(new OppCancelGame());
		}
	}

	void Close()
	{
		phase = Phase.Over;
		alarm?.Cancel();
		pulse?.Cancel();
		world.Matches.Remove(this);
	}

	/// <summary>One thing at a time can be waited for.</summary>
	void After(double seconds, Action action)
	{
		alarm?.Cancel();
		alarm = world.Agenda.In(seconds, action);
	}
}
