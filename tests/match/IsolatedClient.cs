using System.Numerics;
using Base;
using Engine;
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

/// <summary>
/// A player in a test with several clients. Each one runs in a separate copy of the game, because the game has global state. See <see
/// cref="IsolatedClients"/>.
/// </summary>
public sealed class IsolatedClient : IDisposable
{
	readonly GameUnderTest game;
	readonly string name;
	bool hasEnteredName, hasActed;
	readonly Queue<(double Time, Vector2 At, bool Down)> queuedSwipe = [];
	DateTimeOffset? swipeEnd;

	/// <summary>The result of each shot as calculated by this client: its logic frame, and whether it was a goal.</summary>
	public List<string> Kicks { get; } = [];

	/// <summary>The marks on the score board after each round. The marks of the home player come first.</summary>
	public List<string> ScoreMarks { get; } = [];

	/// <summary>The positions of the players in a wall for each shot, as this client saw them. Empty without a wall.</summary>
	public List<string> WallPositions { get; } = [];

	/// <summary>The first logic frame in which this client saw the ball hit the keeper's head, or 0.</summary>
	public uint HeadHitFrame { get; private set; }

	/// <summary>The time between the end of each swipe and the visible kick, in seconds.</summary>
	public List<double> KickDelays { get; } = [];

	/// <summary>Writes the positions of the ball and the keeper to a log, starting with the next round.</summary>
	public void StartLog()
	{
		SimpleLog.Instance.LogLevel = LogLevel.Info;
		SimpleLog.Instance.BeginFolder();
	}

	/// <summary>Stops writing the log and returns all its lines.</summary>
	public List<string> ReadLog()
	{
		SimpleLog.Instance.Close();
		return [.. Directory.GetFiles(SimpleLog.Instance.LogRootDir, "*.txt", SearchOption.AllDirectories)
			.OrderBy(static file => file[^5]).SelectMany(File.ReadLines).Where(static line => line.Length > 0)];
	}

	public bool SeesOpponent => Player.GetOppPlayer()!.GetModel()!.ActiveInTree;

	public string View => ViewManager.Instance.CurrentViewID;

	public bool IsInRound => View == ViewID.GameView7;

	public bool IsShooting => Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;

	public bool ShowsScore => ScoreBoard.Instance is { Node.ActiveInTree: true };

	public bool ShowsConnectionWarning => game.Shows("Short") || game.Shows("Long");

	public bool ShowsMessage(string words) => game.Find("Text02")?.Get<Text>()?.Value == words;

	public bool ShowsText(string name, string words) => game.Find(name) is { ActiveInTree: true } node && node.Get<Text>()?.Value == words;

	/// <summary>Whether a text is visible that consists of the given words and a number, such as the remaining time.</summary>
	public bool ShowsTextWithNumber(string name, string words) =>
		game.Find(name) is { ActiveInTree: true } node && node.Get<Text>()?.Value is { } text
			&& text.StartsWith(words, StringComparison.Ordinal) && int.TryParse(text[words.Length..], out _);

	public string Opponent => DataCenter.Instance.OppPlayerMsg!.BasicData.Nickname;

	/// <summary>Clicks on a button that closes the current result window.</summary>
	/// <returns>False if the result view isn't open</returns>
	public bool TryCloseResult()
	{
		if (View != ViewID.ResultView)
			return false;
		game.TapContinueButton();
		return true;
	}

	public string Score => $"{Game.Instance.MyScore}:{Game.Instance.OppScore}";

	public string Describe() =>
		$"{name} {View} {Game.Instance.GameMode} frame {FrameManager.Instance.FrameId}, speed {FrameManager.Instance.FrameSpeed}, "
			+ $"{Score}, kicks {string.Join(", ", Kicks)}\n{game.Describe()}";

	public IsolatedClient(string name, INetwork network, TimeProvider time, int loginPort, int contentPort)
	{
		this.name = name;
		game = new($"people-{name}", network, time, loginPort, contentPort);
		Game.Instance.HookMsg += OnMessageSent;
	}

	/// <summary>Whether this client reports every goal that it concedes as a save.</summary>
	public bool DeniesGoals { get; set; }

	void OnMessageSent(IMessage message)
	{
		if (DeniesGoals && message is KeepingResultMsg conceded)
			conceded.IsGoal = false;
		if (message is ReadyForNextTurnMsg)
			ScoreMarks.Add(DataCenter.Instance.IsHome ? $"{Marks("MyScore")} {Marks("OppScore")}" : $"{Marks("OppScore")} {Marks("MyScore")}");
		if (message is ShootingResultMsg or KeepingResultMsg)
			WallPositions.Add(string.Join(' ', Enumerable.Range((int)Etype.PlayerWall1, 5)
				.Select(t => EntityManager.Instance.GetEntity((Etype)t)?.GetPosition()).Where(p => p != null)));
		if (message is ShootingResultMsg shot)
			Kicks.Add($"{FrameManager.Instance.GetRequestShootFrame()} {shot.IsGoal}");
		if (message is KeepingResultMsg save)
			Kicks.Add($"{FrameManager.Instance.GetRequestShootFrame()} {save.IsGoal}");
	}

	static string Marks(string side) => string.Concat(ScoreBoard.Instance!.Node.FindChildRecursive(side)!.Child("RoundsBg")!.Children
		.Where(static slot => slot.ActiveInTree).Select(static slot => slot.GetBelow<Image>()!.Sprite?.Name switch
		{
			"UI/Match/Symbol_Scorewin" => 'o',
			"UI/Match/Symbol_Scorelose" => 'x',
			_ => '.'
		}));

	int frameLength, waitedFrames;

	/// <summary>Simulates a very slow computer that needs several seconds for each frame.</summary>
	public int SecondsPerFrame { set => (frameLength, game.FrameTime) = (value * 30, value); }

	/// <summary>Whether the game is frozen. The connection stays alive, but no more frames run.</summary>
	public bool IsFrozen { get; set; }

	/// <summary>
	/// The maximum length of a frame, in normal frames. Each frame has a random length up to this value, as on a busy computer.
	/// </summary>
	public int MaxFrameLength { get; set; }

	readonly Random frameRandom = new(5);
	float normalFrameTime;

	public void Frame()
	{
		if (IsFrozen)
		{
			Connection.Instance.Send(new HeartBeat());
			return;
		}
		if (++waitedFrames < frameLength)
			return;
		waitedFrames = 0;
		if (MaxFrameLength > 0)
		{
			game.FrameTime = normalFrameTime * Math.Max(1, frameLength);
			frameLength = frameRandom.Next(1, MaxFrameLength + 1);
		}
		if (View == ViewID.LoadView)
			ContinueLogin();
		for (; queuedSwipe.TryPeek(out var next) && next.Time <= game.Now + game.FrameTime; queuedSwipe.Dequeue())
			Pointer.Push(new(next.At, next.Down, next.Time));
		game.Frame();
		MeasureKickOvershoot();
		if (HeadHitFrame == 0 && Player.GetKeeper()?.CurrentAnimationId == AnimationId.BallHitOnHead)
			HeadHitFrame = FrameManager.Instance.FrameId;
		if (swipeEnd is { } end && Ball.GetBall()?.BallState == BallState.Flying)
		{
			KickDelays.Add((Clock.Utc - end).TotalSeconds);
			swipeEnd = null;
		}
	}

	/// <summary>How long the shooter's foot was beyond the ball before the ball moved, in seconds. This is the maximum of all shots.</summary>
	public float KickOvershoot { get; private set; }

	Vector3 ballStart;

	void MeasureKickOvershoot()
	{
		if (!IsInRound || !IsShooting || FrameManager.Instance.Replaying || Ball.GetBall() is not { } ball
			|| Player.GetShooter() is not { Animator: { } animator } me)
			return;
		if (me.GetAnimationCurrentClipId() == AnimationId.ShooterReady)
			ballStart = ball.Node.InterpolatedPosition;
		else if (me.StateMachine.GetPlayerState(PlayerStateEnum.PST_ST_Shoot) is PST_ST_Shoot shootState
			&& Vector3.Distance(ball.Node.InterpolatedPosition, ballStart) < 0.02f)
			KickOvershoot = Math.Max(KickOvershoot, animator.NormalizedTime * animator.Length - shootState.GetTimeToShoot());
	}

	/// <summary>Starts a swipe that continues during the next frames, while the other players also continue.</summary>
	void StartSwipe(double seconds, Vector2 from, Vector2 to)
	{
		const int Samples = 24;
		for (var i = 0; i <= Samples + 1; i++)
			queuedSwipe.Enqueue((game.Now + seconds * i / Samples, Vector2.Lerp(from, to, Math.Min(1, (float)i / Samples)), i <= Samples));
		swipeEnd = Clock.Utc.AddSeconds(seconds);
	}

	void ContinueLogin()
	{
		foreach (var button in (ReadOnlySpan<string>)["AcceptButton", "GuideButton", "GuestLoginButton"])
			if (game.CanTap(button))
				game.Tap(button);
		if (hasEnteredName || !game.CanTap("EnsureButton"))
			return;

		hasEnteredName = true;
		game.Tap("NameFiled");
		game.Type(name);
		game.Tap("EnsureButton");
	}

	/// <summary>Closes any open windows step by step. Returns true when the hub is ready.</summary>
	public bool TryReachHub()
	{
		if (View == ViewID.MainView && game.CanTap("MatchButton"))
			return true;
		game.TapContinueButton();
		return false;
	}

	public bool CanTap(string button) => game.CanTap(button);

	public void Tap(string button) => game.Tap(button);

	public void Press(string key) => Keys.Push(key);

	public void SwitchToAnotherWindow() => World.Focus(false);

	public uint Coins => DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;

	public int Pot => GamingManager.Instance.coinCount;

	public void LookForOpponent() => game.Tap("MatchButton");

	/// <summary>Searches for an opponent in this stadium. If the opponent searches in a lower one, the match takes place there.</summary>
	public void LookForOpponentIn(int stadium)
	{
		DataCenter.Instance.SetMatchStadium((uint)stadium);
		VC_Match.Enter();
	}

	public void EnterCareer() => Game.Instance.SendExternalMsg(new PveStartGameMsg());

	/// <summary>Closes the connection, as if the player had quit the game.</summary>
	public void Leave() => Connection.Instance.DisConnect();

	/// <summary>Closes the connection and notifies the game about it.</summary>
	public void LoseConnection()
	{
		Leave();
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(OPCODE_GAME.MsgConnectShutdown).Put("serverIp", "").Put("serverPort", 0));
	}

	public bool Shows(string name) => game.Shows(name);

	public void SaveScreenshot(string name) => game.SaveScreenshot(name, 0);

	/// <summary>Restarts the game.</summary>
	public void Restart() => game.Restart();

	/// <summary>The maximum ball speeds of both players, as this client has calculated them.</summary>
	public (float, float) MaxBallSpeeds =>
		(GameConfigurations.Instance.GetMyConfig<float>("Att_BallSpeed_Max"), GameConfigurations.Instance.GetOppConfig<float>("Att_BallSpeed_Max"));

	/// <summary>Whether the player has closed the window with the rewards, which also stops the fireworks.</summary>
	public bool IsCelebrationOver => Game.Instance.Session.AreRewardsClosed;

	public bool? HasWon => View == ViewID.ResultView ? Game.Instance.WinGame : null;

	public List<string> Errors => [.. game.UnexpectedErrors];

	/// <summary>Swipes if the player is the shooter. As keeper, clicks on a side of the goal when the ball is in the air.</summary>
	/// <param name="height">The vertical length of the swipe, in pixels</param>
	public void Play(float side, float height)
	{
		var clock = FrameManager.Instance;
		if (!clock.InBattle)
			hasActed = false;
		else if (!hasActed && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING && clock.FrameId >= 60)
		{
			hasActed = true;
			StartSwipe(0.15, new(640, 205), new(640 + 80 * side, 205 + height));
		}
		else if (!hasActed && Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING && Ball.GetBall()?.LastShootTime != null)
		{
			hasActed = true;
			game.Touch(new(640 + 250 * side, 330));
		}
	}

	public void ChooseSkills()
	{
		SkillManager.Instance.AddSkill2Groove((uint)SkillName.PowerBall, GrooveType.ShootGroove);
		SkillManager.Instance.AddSkill2Groove((uint)SkillName.PlayerWall, GrooveType.KeepGroove);
	}

	/// <summary>Uses the skill in the first slot, in the given frame of a round.</summary>
	public void UseSkill(uint frame = 20)
	{
		if (FrameManager.Instance is { InBattle: true } clock && clock.FrameId == frame)
			SkillManager.Instance.SendUseSkillMsg(0);
	}

	/// <summary>Returns the position of the pitch invader in the given frame of a round, and null in all other frames.</summary>
	public string? StreakerPosition(uint frame) =>
		FrameManager.Instance is { InBattle: true } clock && clock.FrameId == frame
			? $"{EntityManager.Instance.GetEntity(Etype.Streaker1)?.GetPosition()}"
			: null;

	/// <summary>The size of the goal's colliders and the size of the visible goal, relative to their normal sizes.</summary>
	public string GoalSize => $"{Goal.GetGoal()!.Scale.X:0.####} {Goal.GetGoal()!.DummyGoalNet!.LocalScale.X:0.####}";

	/// <summary>Uses all skills in the player's slots that aren't active yet.</summary>
	public void UseSkills()
	{
		if (!FrameManager.Instance.InBattle)
			return;
		foreach (var slot in (ReadOnlySpan<int>)[0, 1])
		{
			var groove = SkillManager.Instance.GetGrooves()[slot];
			var skill = IsShooting ? groove?.ShootSkillId : groove?.KeepSkillId;
			if (skill > 0 && !SkillManager.Instance.IsUsingSkill((SkillName)skill))
				SkillManager.Instance.SendUseSkillMsg(slot);
		}
	}

	/// <summary>Whether both players are using a skill.</summary>
	public bool SeesBothSkills => HasSkill(SkillUser.MyPlayer) && HasSkill(SkillUser.OppPlayer);

	static bool HasSkill(SkillUser user) => SkillManager.Instance.allSkills.Exists(skill => SkillManager.Instance.IsActive(skill.SkillID, user));

	/// <summary>How many skill buttons can be clicked at the moment.</summary>
	public int UsableSkills => ViewManager.Instance.MainCanvas.AllBelow<VC_SkillButton>()
		.Count(static key => key.Node.ActiveInTree && key.Node.Get<Button>("SkillButton")!.Interactable);

	public int ActiveSkills => Enum.GetValues<SkillName>().Count(SkillManager.Instance.IsUsingSkill);

	/// <summary>Lets the robot opponent use a skill.</summary>
	public void LetRobotUseSkill(int skill) => RobotServerAgent.Instance.ReceiveOppMsg(new UseSkillMsg { SkillId = skill, SkillLevel = 3 });

	/// <summary>Simulates messages that were already on their way when this player gave up.</summary>
	public void ReceiveOutdatedMessages()
	{
		Game.Instance.ReciveMessage(new StartKeepingMsg());
		Game.Instance.ReciveMessage(new UseSkillMsg { SkillId = (int)SkillName.BigMan, SkillLevel = 3 });
	}

	/// <summary>Allows skills in the settings for a friendly match.</summary>
	public void AllowSkills()
	{
		if (SavedSettings.GetInt("InviteFightCanUseSkill") == 0)
			game.Tap("SkillToggle");
	}

	public void StartPractice()
	{
		ViewManager.Instance.OpenWindow(Win_FAQ.Id);
		game.Tap("Practice");
	}

	/// <summary>Follows the hints of a practice match, and shoots or dives.</summary>
	public void Practise()
	{
		if (game.CanTap("GuideButton"))
			game.Tap("GuideButton");
		else if (!game.FollowFinger() && !game.FollowDemonstration())
			hasActed = game.ShootOrDive(random, hasActed);
	}

	readonly Random random = new(3);

	public string Stadium => Constants.ArtSceneName;

	public void PlayCareer() => PVEManager.Instance.Play();

	public void GiveUp()
	{
		Press("Escape");
		game.Tap("GiveUpButton");
	}

	/// <summary>Returns everything that a match could accidentally leave behind, such as changed sizes or active skills.</summary>
	public List<string> GetMatchState()
	{
		var (me, opponent, goal) = (Player.GetMyPlayer()!, Player.GetOppPlayer()!, Goal.GetGoal()!);
		return
		[
			$"player size {me.Node.Scale} {me.GetModel()?.Scale}", $"opponent size {opponent.Node.Scale} {opponent.GetModel()?.Scale}",
			$"goal size {goal.Scale} {goal.DummyGoalNet?.Scale}, edges {goal.MinEdge} {goal.MaxEdge}",
			IsInRound || goal.Net!.Parent!.Child("GoalBackBar")!.Active ? "complete goal frame" : "rear bar hidden",
			$"{ActiveSkills} skills", game.Shows("Emoji1") ? "emoji menu open" : "emoji menu closed", .. ChangedTuningValues(),
		];
	}

	/// <summary>
	/// Returns the tuning values that differ from their initial values. During a round, these depend on the players' attributes.
	/// </summary>
	List<string> ChangedTuningValues()
	{
		var tuning = GameConfigurations.Instance;
		Dictionary<string, object> mine = new(tuning.GetMyParameters()), theirs = new(tuning.GetOppParameters());
		if (IsInRound)
			Player.ApplyAttributesOfBothPlayers();
		else
		{
			tuning.RevertMyConfigToGlobal();
			tuning.RevertOppConfigToGlobal();
		}
		return [.. Changed("player", mine, tuning.GetMyParameters()), .. Changed("opponent", theirs, tuning.GetOppParameters())];

		static IEnumerable<string> Changed(string owner, Dictionary<string, object> current, Dictionary<string, object> initial) =>
			current.Where(value => !Equals(value.Value, initial.GetValueOrDefault(value.Key)))
				.Select(value => $"{owner} {value.Key} {value.Value}, initially {initial.GetValueOrDefault(value.Key)}");
	}

	/// <summary>The frame rate of this client, in frames per second.</summary>
	public float FrameRate { set => normalFrameTime = game.FrameTime = 1 / value; }

	public void Dispose() => game.Dispose();
}
