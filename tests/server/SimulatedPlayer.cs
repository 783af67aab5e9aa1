using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>
/// Simulates a client that plays a match. It synchronises the match clock like the real client: the keeper reports the current frame, and
/// the shooter never runs ahead of it.
/// </summary>
/// <param name="isSkilled">Whether the player always scores against one who isn't skilled, and saves all of their shots</param>
sealed class SimulatedPlayer(ServerClient client, bool isSkilled)
{
	/// <summary>How many logic frames pass between two updates.</summary>
	public const uint FramesPerUpdate = 3;

	const uint AimFrames = 75, QuarterSecondInFrames = 7;

	readonly List<(double Due, IMessage Message)> delayedMessages = [];
	bool isPlaying, isShooter, hasActed, isDecided, hasReported;
	uint frame, keeperFrame;
	double secondsSinceHeartbeat;
	SyncShootingCmdMsg? shot;
	bool? reportedGoal;
	ShotPath path;
	int spot, side = 1;
	readonly List<SyncGKeepingCmdMsg> dives = [];

	/// <summary>Where the keeper stands on the goal line.</summary>
	float keeperLateralPosition;

	public ServerClient Client => client;

	/// <summary>The time since the player started to search for an opponent, in seconds.</summary>
	public double Time { get; private set; }

	/// <summary>The longest time during which the player had nothing to do but wait, in seconds.</summary>
	public double LongestWait { get; private set; }

	double currentWait;

	/// <summary>The name of the message that ended the match.</summary>
	public string? EndMessage { get; private set; }

	/// <summary>The results of all shots; true for a goal.</summary>
	public List<bool> Results { get; } = [];

	/// <summary>Where the last shot crosses the goal line.</summary>
	public float BallLateralPosition => (float)path.LateralPosition;

	/// <summary>Number of shots that counted against this player although they hadn't reported that result.</summary>
	public int MiscountedShots { get; private set; }

	/// <summary>Sends a message to the server. Tests can replace it to modify messages.</summary>
	public Action<IMessage> Output { get; set; } = client.Send;

	void Send(IMessage message) => Output(message);

	/// <param name="delay">Delay in seconds</param>
	void Send(double delay, IMessage message) => delayedMessages.Add((Time + delay, message));

	/// <summary>Called every tenth of a second.</summary>
	public void Update()
	{
		const double Seconds = FramesPerUpdate / 30.0;
		Time += Seconds;
		foreach (var message in client.TakeAll())
			Receive(message);
		if ((secondsSinceHeartbeat += Seconds) > 5)
		{
			secondsSinceHeartbeat = 0;
			client.Send(new HeartBeat());
		}
		foreach (var due in delayedMessages.Where(l => l.Due <= Time).ToArray())
		{
			delayedMessages.Remove(due);
			Send(due.Message);
		}
		var hasAdvanced = false;
		for (var i = 0; i < FramesPerUpdate && isPlaying; i++)
			if (!isShooter || isDecided || keeperFrame > frame)
			{
				hasAdvanced = true;
				PlayFrame();
				frame++;
			}
		currentWait = hasAdvanced || delayedMessages.Count > 0 ? 0 : currentWait + Seconds;
		LongestWait = Math.Max(LongestWait, currentWait);
	}

	void Receive(IMessage message)
	{
		switch (message)
		{
			case StartGameMsg:
				Send(3, new PlayerIntroFinishedMsg());
				break;
			case StartShootingMsg start:
				StartRound(isShooter: true, start.ShooterPos);
				break;
			case StartKeepingMsg start:
				StartRound(isShooter: false, start.ShooterPos);
				break;
			case TwoPlayerPing:
				Send(new TwoPlayerPong());
				break;
			case KeeperProgressMsg progress:
				keeperFrame = progress.FrameId;
				Send(new ShooterProgressMsg { ReceiveTickTime = keeperFrame / FramesPerUpdate });
				break;
			case SyncShootingCmdMsg received when isPlaying:
				if (!isShooter)
				{
					if (received.FrameId < frame || received.FrameId > frame + 30)
						received.FrameId = frame + 1;
					Send(received);
				}
				keeperFrame = Math.Max(keeperFrame, received.FrameId);
				(shot, path) = (received, ShotPath.Of(received.BallParams, spot));
				if (!isShooter)
					Send(new SyncMovingCmdMsg { StepCount = 1, NowKeeperPos = new() { X = 2970 } });
				break;
			case SyncGKeepingCmdMsg dive:
				dives.Add(dive);
				break;
			case SyncMovingCmdMsg step:
				keeperLateralPosition = step.NowKeeperPos?.Y ?? keeperLateralPosition;
				break;
			case KeepingResultMsg:
				isDecided = true;
				break;
			case RaiseMoneyMsg:
				Send(new RaiseResultMsg());
				break;
			case RoundFinishedMsg result:
				isPlaying = false;
				Results.Add(result.RoundRet.IsGoal);
				// A result against this player is only fair if the player has reported the same result.
				if (result.RoundRet.IsGoal != isShooter && reportedGoal != result.RoundRet.IsGoal)
					MiscountedShots++;
				Send(1, new ReadyForNextTurnMsg());
				Send(4, new SkipRoundResultAnimation());
				break;
			case WaitNextTurnMsg:
				isPlaying = false;
				break;
			case YouWinMsg or YouLoseMsg or OppCancelGame:
				isPlaying = false;
				EndMessage = message.GetType().Name;
				break;
		}
	}

	void StartRound(bool isShooter, int spot)
	{
		(this.isShooter, this.spot) = (isShooter, spot);
		(isPlaying, hasActed, isDecided, hasReported, shot, reportedGoal) = (true, false, false, false, null, null);
		(frame, keeperFrame) = (0, 0);
		dives.Clear();
		keeperLateralPosition = 0;
		Send(new TwoPlayerPing());
		Send(1, new EmojiMsg());
		if (isShooter)
			Send(1, new RaiseMoneyMsg());
	}

	void PlayFrame()
	{
		if (!isShooter && frame % FramesPerUpdate == 0 && !hasReported)
			Send(new KeeperProgressMsg { FrameId = frame });
		if (isShooter && !hasActed && frame >= AimFrames)
		{
			hasActed = true;
			side = -side;
			Send(new SyncShootingCmdMsg { BallParams = Aim(side * (isSkilled ? 250 : 150)), FrameId = frame + QuarterSecondInFrames });
		}
		if (shot == null || hasReported)
			return;

		var arrivalFrame = shot.FrameId + path.Seconds * 30;
		// A player who isn't skilled reacts too late.
		if (!isShooter && !hasActed && frame >= arrivalFrame - (isSkilled ? 20 : 4))
		{
			hasActed = true;
			SGKeepingParams target = new()
			{
				Velocity = { 0, (float)path.LateralPosition / 1000, 0.4f },
				Direction = { 0, (float)path.LateralPosition, 90 },
				Touch = { (float)path.LateralPosition, 120 },
			};
			SyncGKeepingCmdMsg dive = new() { FrameId = frame + 1, KeepParams = target };
			dives.Add(dive);
			Send(dive);
		}
		if (frame < arrivalFrame)
			return;

		hasReported = true;
		var isGoal = !path.IsWide && Math.Abs(keeperLateralPosition - path.LateralPosition) > 50
			&& !dives.Any(d => d.FrameId < arrivalFrame - 15 && Math.Abs(d.KeepParams.Touch[0] - path.LateralPosition) < 50);
		reportedGoal = isGoal;
		Send(isShooter
			? new ShootingResultMsg { IsGoal = isGoal }
			: new KeepingResultMsg { IsGoal = isGoal, FrameId = frame + QuarterSecondInFrames });
		isDecided = true;
	}

	/// <summary>Returns a fast, low shot that crosses the goal line at this point.</summary>
	SShootingParams Aim(double targetLateralPosition)
	{
		SShootingParams shot = new() { Speed = 1, Direction = { 1.7f, 0, 0.35f }, Strength = 0.8f };
		for (var i = 0; i < 3; i++)
		{
			var flight = ShotPath.Of(shot, spot);
			shot.Direction[1] += (float)((targetLateralPosition - flight.LateralPosition) / flight.Seconds / 1000);
		}
		return shot;
	}
}
