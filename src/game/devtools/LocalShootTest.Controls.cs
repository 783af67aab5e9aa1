/*
 * Binds the settings sheet to the tuning values, the robot's level, the ball's spot and the saved
 * rounds. BindControls must run first, because it finds the panel that the other methods use.
 * ShowState copies the current state back into the controls and lists the rounds again. Choosing a
 * round leads to PlayRound, which takes the spot and game mode from the file's name and hands the
 * file to Reset.
 */
using Engine;

namespace ZT4.Client;

// The settings panel next to the pitch.
partial class LocalShootTest
{
	const string Repeat = "Repeat", Repeating = "Repeating";

	Node settingsPanel = null!;

	Dropdown? rounds;
	/// <summary>
	/// Full paths in the order of the dropdown, whose entry 0 is the "Round" caption. Entry 1 is
	/// therefore roundFiles[0].
	/// </summary>
	string[] roundFiles = [];

	void BindControls()
	{
		settingsPanel = Node.Parent!.Child("Sheet")!;
		settingsPanel.BindInteger("RobotLevel", static () => robLevel, OnRobotLevelChanged);
		BindTuning();
		if (settingsPanel.Get<Slider>("manualPower") is { } power)
		{
			power.Value = Tuning.ManualPower;
			power.Changed += value =>
			{
				Tuning.ManualPower = value;
				ShowPower();
			};
		}
		if (settingsPanel.Get<Dropdown>("BallPos") is { } ballPositions)
		{
			// Counts up from DummyBall1 and stops at the first number without an enum name or a
			// transform, so a gap hides the spots after it.
			ballPositions.Options = [.. Enumerable.Range(1, int.MaxValue)
				.TakeWhile(static n => Enum.TryParse<Dummys.DummyType>($"DummyBall{n}", out var anchor)
					&& Dummys.Instance.GetDummyTransform(anchor) != null)
				.Select(static n => $"Spot {n}")];
			// The dropdown counts from 0 and ballPos from 1. ShowState subtracts the 1 again.
			ballPositions.Changed += static index => ballPos = index + 1;
		}
		settingsPanel.SetButton("Restart", null, OnRestart);
		settingsPanel.SetButton("Switch", null, Switch);
		settingsPanel.SetButton("IsReplay", null, () =>
		{
			ball!.Replay = !ball.Replay;
			ShowState();
		});
		settingsPanel.SetButton("DivesOnly", null, static () => ViewManager.Instance.SwitchView(ViewID.LocalLoopGameView8));
		rounds = settingsPanel.Get<Dropdown>("Rounds");
		if (rounds != null)
			rounds.Changed += PlayRound;
	}

	void BindTuning()
	{
		settingsPanel.BindInteger("MinBallTime", static () => Tuning.MinBallTime, static v => Tuning.MinBallTime = v, 1);
		settingsPanel.BindInteger("MaxBallTime", static () => Tuning.MaxBallTime, static v => Tuning.MaxBallTime = v, 1);
		settingsPanel.BindNumber("MinCurveHorInput", static () => Tuning.MinCurve, static v => Tuning.MinCurve = v);
		settingsPanel.BindNumber("MaxCurveHorInput", static () => Tuning.MaxCurve, static v => Tuning.MaxCurve = v);
		settingsPanel.BindNumber("CurveDamp", static () => Tuning.CurveDampFactor, static v => Tuning.CurveDampFactor = v);
		settingsPanel.BindNumber("SpeedDampByPower", static () => Tuning.SpeedDampByPower, static v => Tuning.SpeedDampByPower = v);
		settingsPanel.BindNumber("groundBallDampMin", static () => Tuning.GroundBallDampMin, static v => Tuning.GroundBallDampMin = v);
		settingsPanel.BindNumber("groundBallDampMax", static () => Tuning.GroundBallDampMax, static v => Tuning.GroundBallDampMax = v);
		settingsPanel.BindNumber("DropBaseLineDis", static () => Tuning.DropLineToGoal, static v => Tuning.DropLineToGoal = v);
	}

	static void OnRobotLevelChanged(int level)
	{
		// The level is kept even if there is no opponent profile yet. An existing profile is
		// changed at once.
		robLevel = level;
		if (DataCenter.Instance.OppPlayerMsg?.BasicData is { } robot)
			robot.RobotGrade = (uint)level;
	}

	/// <summary>
	/// A power of 0 means that the swipe decides; 0.75 is shown as 75 percent.
	/// </summary>
	void ShowPower() => settingsPanel.ReplaceText("PowerText", Tuning.ManualPower == 0 ? "As swiped" : $"{Tuning.ManualPower:P0}");

	void ShowState()
	{
		if (settingsPanel.Get<Dropdown>("BallPos") is { } ballPositions)
			ballPositions.Value = ballPos - 1;
		ShowPower();
		if (settingsPanel.Get<Button>("IsReplay")?.Label is { } label)
			label.Value = ball!.Replay ? Repeating : Repeat;
		ListRounds();
	}

	// Saved rounds that can be replayed

	void ListRounds()
	{
		if (rounds == null || autoKickConfig != null)
			return;
		var log = new DirectoryInfo(SimpleLog.Instance.LogRootDir);
		// Takes the newest MaxRounds recordings from the log folder and its subfolders. GetFiles
		// would throw if the folder didn't exist, so that case gives an empty list.
		roundFiles = log.Exists
			? [.. log.GetFiles("*.bin", SearchOption.AllDirectories).OrderByDescending(static f => f.LastWriteTimeUtc).Take(MaxRounds)
				.Select(static f => f.FullName)]
			: [];
		// Selects the caption before the options change, so that the old index can't point past a
		// shorter list. PlayRound ignores index 0, so this starts no replay.
		rounds.Value = 0;
		rounds.Options = ["Round", .. roundFiles.Select(static f => $"{File.GetLastWriteTime(f):HH:mm}  {Path.GetFileNameWithoutExtension(f)}")];
	}

	void PlayRound(int index)
	{
		if (index == 0 || roundFiles.ElementAtOrDefault(index - 1) is not { } file)
			return;
		var name = Path.GetFileNameWithoutExtension(file);
		// Reads the spot from the digits after the last "rep": "Srep3" gives 3. If no positive
		// number results, the current spot stays.
		if (int.TryParse(name[(name.LastIndexOf("rep", StringComparison.Ordinal) + 3)..], out var spot) && spot > 0)
			ballPos = spot;
		// The first letter selects the mode, and case matters. Other letters keep the current
		// mode. This comes before the reset, so that the round starts in the recorded mode.
		Game.SetGameMode(name[0] switch { 'S' => E_GAME_MODE.EGM_SHOOTING, 'k' => E_GAME_MODE.EGM_GOALKEEPING, _ => Game.GameMode });
		UpdateOutfits();
		Reset(file);
	}
}
