using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>
/// What the server hears of a game in which somebody plays well. It keeps a round's clock as the real one does: the keeper tells how far he
/// is, and the shooter sees no more than that.
/// </summary>
/// <param name="isGood">he scores each time against one who is not, and holds all of that one's balls</param>
sealed class WireGame(ServerClient client, bool isGood)
{
	/// <summary>Frames from one look at the wire to the next.</summary>
	public const uint Step = 3;

	const uint Thinks = 75, QuarterSecond = 7;

	readonly List<(double Due, IMessage Message)> later = [];
	bool isPlaying, isShooter, hasActed, isFree, hasJudged;
	uint frame, heard;
	double heartbeat;
	SyncShootingCmdMsg? ball;
	bool? word;
	ShotPath path;
	int spot, side = 1;
	readonly List<SyncGKeepingCmdMsg> dives = [];

	/// <summary>Where the keeper stands.</summary>
	float place;

	public ServerClient Client => client;

	/// <summary>Seconds since he was told whom he meets.</summary>
	public double Time { get; private set; }

	/// <summary>The longest time in which he could do nothing but wait.</summary>
	public double LongestWait { get; private set; }

	double wait;

	/// <summary>The message that has ended it.</summary>
	public string? End { get; private set; }

	/// <summary>Of all kicks: true for a goal.</summary>
	public List<bool> Results { get; } = [];

	/// <summary>Where the last ball crosses the line.</summary>
	public float BallSide => (float)path.Side;

	/// <summary>Balls that were counted against him, and not as he has seen them.</summary>
	public int Wronged { get; private set; }

	/// <summary>Takes what this game says.</summary>
	public Action<IMessage> Link { get; set; } = client.Send;

	void Say(IMessage message) => Link(message);

	/// <param name="after">seconds</param>
	void Say(double after, IMessage message) => later.Add((Time + after, message));

	/// <summary>A tenth of a second.</summary>
	public void Move()
	{
		const double Seconds = Step / 30.0;
		Time += Seconds;
		foreach (var message in client.TakeAll())
			Hear(message);
		if ((heartbeat += Seconds) > 5)
		{
			heartbeat = 0;
			client.Send(new HeartBeat());
		}
		foreach (var due in later.Where(l => l.Due <= Time).ToArray())
		{
			later.Remove(due);
			Say(due.Message);
		}
		var goesOn = false;
		for (var i = 0; i < Step && isPlaying; i++)
			if (!isShooter || isFree || heard > frame)
			{
				goesOn = true;
				Play();
				frame++;
			}
		wait = goesOn || later.Count > 0 ? 0 : wait + Seconds;
		LongestWait = Math.Max(LongestWait, wait);
	}

	void Hear(IMessage message)
	{
		switch (message)
		{
			case StartGameMsg:
				Say(3, new PlayerIntroFinishedMsg());
				break;
			case StartShootingMsg start:
				Begin(isShooter: true, start.ShooterPos);
				break;
			case StartKeepingMsg start:
				Begin(isShooter: false, start.ShooterPos);
				break;
			case TwoPlayerPing:
				Say(new TwoPlayerPong());
				break;
			case KeeperProgressMsg report:
				heard = report.FrameId;
				Say(new ShooterProgressMsg { ReceiveTickTime = heard / Step });
				break;
			case SyncShootingCmdMsg shot when isPlaying:
				if (!isShooter)
				{
					if (shot.FrameId < frame || shot.FrameId > frame + 30)
						shot.FrameId = frame + 1;
					Say(shot);
				}
				heard = Math.Max(heard, shot.FrameId);
				(ball, path) = (shot, ShotPath.Of(shot.BallParams, spot));
				if (!isShooter)
					Say(new SyncMovingCmdMsg { StepCount = 1, NowKeeperPos = new() { X = 2970 } });
				break;
			case SyncGKeepingCmdMsg dive:
				dives.Add(dive);
				break;
			case SyncMovingCmdMsg step:
				place = step.NowKeeperPos?.Y ?? place;
				break;
			case KeepingResultMsg:
				isFree = true;
				break;
			case RaiseMoneyMsg:
				Say(new RaiseResultMsg());
				break;
			case RoundFinishedMsg result:
				isPlaying = false;
				Results.Add(result.RoundRet.IsGoal);
				// Nobody can have told of a ball before he had seen it.
				if (result.RoundRet.IsGoal != isShooter && word != result.RoundRet.IsGoal)
					Wronged++;
				Say(1, new ReadyForNextTurnMsg());
				Say(4, new SkipRoundResultAnimation());
				break;
			case WaitNextTurnMsg:
				isPlaying = false;
				break;
			case YouWinMsg or YouLoseMsg or OppCancelGame:
				isPlaying = false;
				End = message.GetType().Name;
				break;
		}
	}

	void Begin(bool isShooter, int spot)
	{
		(this.isShooter, this.spot) = (isShooter, spot);
		(isPlaying, hasActed, isFree, hasJudged, ball, word) = (true, false, false, false, null, null);
		(frame, heard) = (0, 0);
		dives.Clear();
		place = 0;
		Say(new TwoPlayerPing());
		Say(1, new EmojiMsg());
		if (isShooter)
			Say(1, new RaiseMoneyMsg());
	}

	void Play()
	{
		if (!isShooter && frame % Step == 0 && !hasJudged)
			Say(new KeeperProgressMsg { FrameId = frame });
		if (isShooter && !hasActed && frame >= Thinks)
		{
			hasActed = true;
			side = -side;
			Say(new SyncShootingCmdMsg { BallParams = Aim(side * (isGood ? 250 : 150)), FrameId = frame + QuarterSecond });
		}
		if (ball == null || hasJudged)
			return;

		var arrives = ball.FrameId + path.Seconds * 30;
		// Who is not good sees where it goes, but too late.
		if (!isShooter && !hasActed && frame >= arrives - (isGood ? 20 : 4))
		{
			hasActed = true;
			SyncGKeepingCmdMsg dive = new() { FrameId = frame + 1, KeepParams = new() { Velocity = { 0, (float)path.Side / 1000, 0.4f }, Direction = { 0, (float)path.Side, 90 }, Touch = { (float)path.Side, 120 } } };
			dives.Add(dive);
			Say(dive);
		}
		if (frame < arrives)
			return;

		hasJudged = true;
		var isGoal = !path.IsWide && Math.Abs(place - path.Side) > 50 && !dives.Any(d => d.FrameId < arrives - 15 && Math.Abs(d.KeepParams.Touch[0] - path.Side) < 50);
		word = isGoal;
		Say(isShooter ? new ShootingResultMsg { IsGoal = isGoal } : new KeepingResultMsg { IsGoal = isGoal, FrameId = frame + QuarterSecond });
		isFree = true;
	}

	/// <summary>A quick low ball that crosses the line there.</summary>
	SShootingParams Aim(double to)
	{
		SShootingParams shot = new() { Speed = 1, Direction = { 1.7f, 0, 0.35f }, Strength = 0.8f };
		for (var i = 0; i < 3; i++)
		{
			var way = ShotPath.Of(shot, spot);
			shot.Direction[1] += (float)((to - way.Side) / way.Seconds / 1000);
		}
		return shot;
	}
}
