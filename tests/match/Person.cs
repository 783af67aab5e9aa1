using System.Numerics;
using Base;
using Engine;
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

/// <summary>
/// One of several players in one test. The game has one world to a process, so each player runs in a copy of it; see
/// <see cref="People"/>, which gives him his frames.
/// </summary>
public sealed class Person : IDisposable
{
	readonly GameUnderTest game;
	readonly string name;
	bool named, acted;
	readonly Queue<(double Time, Vector2 At, bool Down)> flick = [];
	DateTimeOffset? flicked;

	/// <summary>The frame of each kick and whether it went in, as he saw it.</summary>
	public List<string> Kicks { get; } = [];

	/// <summary>The marks of the home player and those of the other one, as his score board shows them after each round.</summary>
	public List<string> ScoreMarks { get; } = [];

	/// <summary>Where the men of a wall stood at each kick, as he saw them; empty without one.</summary>
	public List<string> WallPositions { get; } = [];

	/// <summary>The first frame in which he saw the keeper struck on the head; 0 before that.</summary>
	public uint HeadHitFrame { get; private set; }

	/// <summary>Seconds from the end of each of his flicks to the kick that he saw.</summary>
	public List<double> KickDelays { get; } = [];

	/// <summary>From the next round on his game writes down where ball and keeper are in each frame.</summary>
	public void StartLog()
	{
		SimpleLog.Instance.LogLevel = LogLevel.Info;
		SimpleLog.Instance.BeginFolder();
	}

	/// <summary>All that it has written, round after round. It writes no more.</summary>
	public List<string> ReadLog()
	{
		SimpleLog.Instance.Close();
		return [.. Directory.GetFiles(SimpleLog.Instance.LogRootDir, "*.txt", SearchOption.AllDirectories).OrderBy(static file => file[^5]).SelectMany(File.ReadLines).Where(static line => line.Length > 0)];
	}

	public bool SeesOpponent => Player.GetOppPlayer()!.GetModel()!.ActiveInTree;

	public string View => ViewManager.Instance.CurrentViewID;

	public bool IsInRound => View == ViewID.GameView7;

	public bool IsShooting => Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;

	public bool ShowsScore => ScoreBoard.Instance is { Node.ActiveInTree: true };

	public bool ShowsConnectionWarning => game.Shows("Short") || game.Shows("Long");

	public bool ShowsMessage(string words) => game.Find("Text02")?.Get<Text>()?.Value == words;

	public bool ShowsText(string name, string words) => game.Find(name) is { ActiveInTree: true } node && node.Get<Text>()?.Value == words;

	/// <summary>The text begins so, and a number follows.</summary>
	public bool ShowsTextWithNumber(string name, string words) => game.Find(name) is { ActiveInTree: true } node && node.Get<Text>()?.Value is { } text
		&& text.StartsWith(words, StringComparison.Ordinal) && int.TryParse(text[words.Length..], out _);

	public string Opponent => DataCenter.Instance.OppPlayerMsg!.BasicData.Nickname;

	/// <summary>Taps whatever leads on from a window.</summary>
	/// <returns>False once a match is on.</returns>
	public bool TryCloseResult()
	{
		if (View != ViewID.ResultView)
			return false;
		game.TapOnwards();
		return true;
	}

	public string Score => $"{Game.Instance.MyScore}:{Game.Instance.OppScore}";

	public string Describe() => $"{name} {View} {Game.Instance.GameMode} frame {FrameManager.Instance.FrameId}, speed {FrameManager.Instance.FrameSpeed}, {Score}, kicks {string.Join(", ", Kicks)}\n{game.Describe()}";

	public Person(string name, INetwork network, TimeProvider time, int loginPort, int contentPort)
	{
		this.name = name;
		game = new($"people-{name}", network, time, loginPort, contentPort);
		Game.Instance.HookMsg += Note;
	}

	/// <summary>Whatever he lets in, his game tells the server that he has saved it.</summary>
	public bool DeniesGoals { get; set; }

	void Note(IMessage message)
	{
		if (DeniesGoals && message is KeepingResultMsg word)
			word.IsGoal = false;
		if (message is ReadyForNextTurnMsg)
			ScoreMarks.Add(DataCenter.Instance.IsHome ? $"{Marks("MyScore")} {Marks("OppScore")}" : $"{Marks("OppScore")} {Marks("MyScore")}");
		if (message is ShootingResultMsg or KeepingResultMsg)
			WallPositions.Add(string.Join(' ', Enumerable.Range((int)Etype.PlayerWall1, 5).Select(t => EntityManager.Instance.GetEntity((Etype)t)?.GetPosition()).Where(p => p != null)));
		if (message is ShootingResultMsg shot)
			Kicks.Add($"{FrameManager.Instance.GetRequestShootFrame()} {shot.IsGoal}");
		if (message is KeepingResultMsg save)
			Kicks.Add($"{FrameManager.Instance.GetRequestShootFrame()} {save.IsGoal}");
	}

	static string Marks(string side) => string.Concat(ScoreBoard.Instance!.Node.FindChildRecursive(side)!.Child("RoundsBg")!.Children
		.Where(static slot => slot.ActiveInTree).Select(static slot => slot.GetBelow<Image>()!.Sprite?.Name switch { "UI/Match/Symbol_Scorewin" => 'o', "UI/Match/Symbol_Scorelose" => 'x', _ => '.' }));

	int longFrame, waited;

	/// <summary>So slow is his machine that he misses most of what the others see.</summary>
	public int SecondsPerFrame { set => (longFrame, game.FrameTime) = (value * 30, value); }

	/// <summary>His link lives, but his game shows no further picture.</summary>
	public bool IsFrozen { get; set; }

	/// <summary>His machine has other things to do, too: a picture takes up to so many frames, each time another number.</summary>
	public int MaxFrameLength { get; set; }

	readonly Random frames = new(5);
	float oneFrame;

	public void Frame()
	{
		if (IsFrozen)
		{
			Connection.Instance.Send(new HeartBeat());
			return;
		}
		if (++waited < longFrame)
			return;
		waited = 0;
		if (MaxFrameLength > 0)
		{
			game.FrameTime = oneFrame * Math.Max(1, longFrame);
			longFrame = frames.Next(1, MaxFrameLength + 1);
		}
		if (View == ViewID.LoadView)
			GoToHub();
		for (; flick.TryPeek(out var next) && next.Time <= game.Now + game.FrameTime; flick.Dequeue())
			Pointer.Push(new(next.At, next.Down, next.Time));
		game.Frame();
		MeasureFoot();
		if (HeadHitFrame == 0 && Player.GetKeeper()?.CurrentAnimationId == AnimationId.BallHitOnHead)
			HeadHitFrame = FrameManager.Instance.FrameId;
		if (flicked is { } end && Ball.GetBall()?.BallState == BallState.Flying)
		{
			KickDelays.Add((Clock.Utc - end).TotalSeconds);
			flicked = null;
		}
	}

	/// <summary>Seconds by which his foot was past the ball while that still lay there, the most of all his kicks.</summary>
	public float KickOvershoot { get; private set; }

	Vector3 spot;

	void MeasureFoot()
	{
		if (!IsInRound || !IsShooting || FrameManager.Instance.Replaying || Ball.GetBall() is not { } ball || Player.GetShooter() is not { Animator: { } clip } me)
			return;
		if (me.GetAnimationCurrentClipId() == AnimationId.ShooterReady)
			spot = ball.Node.InterpolatedPosition;
		else if (me.StateMachine.GetPlayerState(PlayerStateEnum.PST_ST_Shoot) is PST_ST_Shoot run && Vector3.Distance(ball.Node.InterpolatedPosition, spot) < 0.02f)
			KickOvershoot = Math.Max(KickOvershoot, clip.NormalizedTime * clip.Length - run.GetTimeToShoot());
	}

	/// <summary>A flick that takes its time while all others go on.</summary>
	void Flick(double seconds, Vector2 from, Vector2 to)
	{
		const int Samples = 24;
		for (var i = 0; i <= Samples + 1; i++)
			flick.Enqueue((game.Now + seconds * i / Samples, Vector2.Lerp(from, to, Math.Min(1, (float)i / Samples)), i <= Samples));
		flicked = Clock.Utc.AddSeconds(seconds);
	}

	void GoToHub()
	{
		foreach (var button in (ReadOnlySpan<string>)["AcceptButton", "GuideButton", "GuestLoginButton"])
			if (game.CanTap(button))
				game.Tap(button);
		if (named || !game.CanTap("EnsureButton"))
			return;

		named = true;
		game.Tap("NameFiled");
		game.Type(name);
		game.Tap("EnsureButton");
	}

	/// <summary>Goes on through whatever windows come up; true when the hub lies open.</summary>
	public bool IsHome()
	{
		if (View == ViewID.MainView && game.CanTap("MatchButton"))
			return true;
		game.TapOnwards();
		return false;
	}

	public bool CanTap(string button) => game.CanTap(button);

	public void Tap(string button) => game.Tap(button);

	public void Press(string key) => Keys.Push(key);

	public uint Coins => DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount;

	public int Pot => GamingManager.Instance.coinCount;

	public void LookForOpponent() => game.Tap("MatchButton");

	/// <summary>He has come further than others.</summary>
	public void LookForOpponentIn(int stadium)
	{
		DataCenter.Instance.GoTo((uint)stadium);
		VC_Match.Enter();
	}

	public void EnterCareer() => Game.Instance.SendExternalMsg(new PveStartGameMsg());

	/// <summary>Hangs up, as a program that is closed.</summary>
	public void Leave() => Connection.Instance.DisConnect();

	/// <summary>His line breaks, and his game hears of it.</summary>
	public void LoseConnection()
	{
		Leave();
		MessageDispatcher.Instance.DispatchAsyncMessage(new ClientInnerMsg(OPCODE_GAME.MsgConnectShutdown).Put("serverIp", "").Put("serverPort", 0));
	}

	public bool Shows(string name) => game.Shows(name);

	public void Picture(string name) => game.Picture(name, 0);

	/// <summary>Ends his game and starts it again.</summary>
	public void Restart() => game.Restart();

	/// <summary>How good his game believes both to be.</summary>
	public (float, float) MaxBallSpeeds => (GameConfigurations.Instance.GetMyConfig<float>("Att_BallSpeed_Max"), GameConfigurations.Instance.GetOppConfig<float>("Att_BallSpeed_Max"));

	/// <summary>The card that ends a match was closed, and its fireworks with it.</summary>
	public bool IsCelebrationOver => Game.Instance.Session.AreRewardsClosed;

	public bool? HasWon => View == ViewID.ResultView ? Game.Instance.WinGame : null;

	public List<string> Errors => [.. game.Faults];

	/// <summary>A flick when he shoots; a touch on the goal's side when he keeps and the ball flies.</summary>
	/// <param name="height">pixels that the flick rises</param>
	public void Play(float side, float height)
	{
		var round = FrameManager.Instance;
		if (!round.InBattle)
			acted = false;
		else if (!acted && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING && round.FrameId >= 60)
		{
			acted = true;
			Flick(0.15, new(640, 205), new(640 + 80 * side, 205 + height));
		}
		else if (!acted && Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING && Ball.GetBall()?.LastShootTime != null)
		{
			acted = true;
			game.Touch(new(640 + 250 * side, 330));
		}
	}

	public void ChooseSkills()
	{
		SkillManager.Instance.AddSkill2Groove((uint)SkillName.PowerBall, GrooveType.ShootGroove);
		SkillManager.Instance.AddSkill2Groove((uint)SkillName.PlayerWall, GrooveType.KeepGroove);
	}

	/// <summary>What stands in his first slot, early in each round.</summary>
	public void UseSkill(uint frame = 20)
	{
		if (FrameManager.Instance is { InBattle: true } clock && clock.FrameId == frame)
			SkillManager.Instance.SendUseSkillMsg(0);
	}

	/// <summary>Where he sees a streaker run in one frame of a round; null in all others.</summary>
	public string? StreakerPosition(uint frame) =>
		FrameManager.Instance is { InBattle: true } clock && clock.FrameId == frame ? $"{EntityManager.Instance.GetEntity(Etype.Streaker1)?.GetPosition()}" : null;

	/// <summary>How wide the goal counts and is drawn, as shares of its own width.</summary>
	public string GoalSize => $"{Goal.GetGoal()!.Scale.X:0.####} {Goal.GetGoal()!.DummyGoalNet!.LocalScale.X:0.####}";

	/// <summary>Calls all that he has in his slots. One that is at work already is not called twice.</summary>
	public void UseSkills()
	{
		foreach (var slot in (ReadOnlySpan<int>)[0, 1])
			if (FrameManager.Instance.InBattle && SkillManager.Instance.GetGrooves()[slot] is { } groove
				&& (IsShooting ? groove.ShootSkillId : groove.KeepSkillId) is not 0 and var skill && !SkillManager.Instance.IsUsingSkill((SkillName)skill))
				SkillManager.Instance.SendUseSkillMsg(slot);
	}

	/// <summary>Keys that would use one now.</summary>
	public int UsableSkills => ViewManager.Instance.MainCanvas.AllBelow<VC_SkillButton>().Count(static key => key.Node.ActiveInTree && key.Node.Get<Button>("SkillButton")!.Interactable);

	public int ActiveSkills => Enum.GetValues<SkillName>().Count(SkillManager.Instance.IsUsingSkill);

	/// <summary>As the robot does that plays against him.</summary>
	public void LetRobotUseSkill(int skill) => RobotServerAgent.Instance.ReceiveOppMsg(new UseSkillMsg { SkillId = skill, SkillLevel = 3 });

	/// <summary>What the server and the other player had sent before they knew that he gives up.</summary>
	public void ReceiveOutdatedMessages()
	{
		Game.Instance.ReciveMessage(new StartKeepingMsg());
		Game.Instance.ReciveMessage(new UseSkillMsg { SkillId = (int)SkillName.BigMan, SkillLevel = 3 });
	}

	/// <summary>In the box in which he describes the friendly that he wants.</summary>
	public void AllowSkills()
	{
		if (Stored.GetInt("InviteFightCanUseSkill") == 0)
			game.Tap("SkillToggle");
	}

	public void StartPractice()
	{
		ViewManager.Instance.OpenWindow(Win_FAQ.Id);
		game.Tap("Practice");
	}

	public string Stadium => Constants.ArtSceneName;

	public void PlayCareer() => PVEManager.Instance.Play();

	public void GiveUp()
	{
		Press("Escape");
		game.Tap("GiveUpButton");
	}

	/// <summary>All that a match could leave behind it.</summary>
	public List<string> GetMatchState()
	{
		var (me, opponent, goal) = (Player.GetMyPlayer()!, Player.GetOppPlayer()!, Goal.GetGoal()!);
		return
		[
			$"my size {me.Node.Scale} {me.GetModel()?.Scale}", $"the other one's {opponent.Node.Scale} {opponent.GetModel()?.Scale}",
			$"the goal's {goal.Scale} {goal.DummyGoalNet?.Scale}, edges {goal.MinEdge} {goal.MaxEdge}", IsInRound || goal.Net!.Parent!.Child("GoalBackBar")!.Active ? "a whole frame" : "no bar behind",
			$"{ActiveSkills} skills", game.Shows("Emoji1") ? "emotions" : "no emotions", .. ChangedTuningValues(),
		];
	}

	/// <summary>Tuning values that are not what both players begin a match with; in the hub, what the script says.</summary>
	List<string> ChangedTuningValues()
	{
		var tuning = GameConfigurations.Instance;
		Dictionary<string, object> mine = new(tuning.GetMyParameters()), theirs = new(tuning.GetOppParameters());
		if (IsInRound)
			Player.ApplyBothAttributes();
		else
		{
			tuning.RevertMyConfigToGlobal();
			tuning.RevertOppConfigToGlobal();
		}
		return [.. Changed("my", mine, tuning.GetMyParameters()), .. Changed("the other one's", theirs, tuning.GetOppParameters())];

		static IEnumerable<string> Changed(string whose, Dictionary<string, object> now, Dictionary<string, object> fresh) =>
			now.Where(value => !Equals(value.Value, fresh.GetValueOrDefault(value.Key))).Select(value => $"{whose} {value.Key} {value.Value}, fresh {fresh.GetValueOrDefault(value.Key)}");
	}

	/// <summary>Pictures a second: how fast his machine is.</summary>
	public float FrameRate { set => oneFrame = game.FrameTime = 1 / value; }

	public void Dispose() => game.Dispose();
}
