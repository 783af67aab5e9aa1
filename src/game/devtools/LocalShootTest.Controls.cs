using Engine;

namespace ZT4.Client;

// The sheet beside the pitch.
partial class LocalShootTest
{
	const string Repeat = "Repeat", Repeating = "Repeating";

	/// <summary>It lies over the match, so it stands behind it in the view.</summary>
	Node sheet = null!;

	Dropdown? rounds;
	string[] roundFiles = [];

	void BindControls()
	{
		sheet = Node.Parent!.Child("Sheet")!;
		sheet.BindWhole("RobotLevel", static () => robLevel, OnRobotLevelChanged);
		if (sheet.Get<Slider>("manualPower") is { } power)
		{
			power.Value = manualPower;
			power.Changed += value =>
			{
				manualPower = value;
				ShowPower();
			};
		}
		if (sheet.Get<Dropdown>("BallPos") is { } spots)
		{
			spots.Options = [.. Enumerable.Range(1, int.MaxValue).TakeWhile(static n => Enum.TryParse<Dummys.DummyType>($"DummyBall{n}", out var anchor) && Dummys.Instance.GetDummyTransform(anchor) != null)
				.Select(static n => $"Spot {n}")];
			spots.Changed += static index => ballPos = index + 1;
		}
		sheet.SetButton("Restart", null, OnRestart);
		sheet.SetButton("Switch", null, Switch);
		sheet.SetButton("IsReplay", null, () =>
		{
			ball!.Replay = !ball.Replay;
			ShowState();
		});
		sheet.SetButton("DivesOnly", null, static () => ViewManager.Instance.SwitchView(ViewID.LocalLoopGameView8));
		rounds = sheet.Get<Dropdown>("Rounds");
		if (rounds != null)
			rounds.Changed += PlayRound;
	}

	static void OnRobotLevelChanged(int level)
	{
		robLevel = level;
		if (DataCenter.Instance.OppPlayerMsg?.BasicData is { } robot)
			robot.RobotGrade = (uint)level;
	}

	void ShowPower() => sheet.Write("PowerText", manualPower == 0 ? "As swiped" : $"{manualPower:P0}");

	void ShowState()
	{
		if (sheet.Get<Dropdown>("BallPos") is { } spots)
			spots.Value = ballPos - 1;
		ShowPower();
		if (sheet.Get<Button>("IsReplay")?.Label is { } label)
			label.Value = ball!.Replay ? Repeating : Repeat;
		ListRounds();
	}

	// Rounds that were written to the log

	void ListRounds()
	{
		if (rounds == null || autoKickConfig != null)
			return;
		var log = new DirectoryInfo(SimpleLog.Instance.LogRootDir);
		roundFiles = log.Exists ? [.. log.GetFiles("*.bin", SearchOption.AllDirectories).OrderByDescending(static f => f.LastWriteTimeUtc).Take(MostRounds).Select(static f => f.FullName)] : [];
		rounds.Value = 0;
		rounds.Options = ["Round", .. roundFiles.Select(static f => $"{File.GetLastWriteTime(f):HH:mm}  {Path.GetFileNameWithoutExtension(f)}")];
	}

	void PlayRound(int index)
	{
		if (index == 0 || roundFiles.ElementAtOrDefault(index - 1) is not { } file)
			return;
		var name = Path.GetFileNameWithoutExtension(file);
		if (int.TryParse(name[(name.LastIndexOf("rep", StringComparison.Ordinal) + 3)..], out var spot) && spot > 0)
			ballPos = spot;
		Game.GameMode = name[0] switch { 'S' => E_GAME_MODE.EGM_SHOOTING, 'k' => E_GAME_MODE.EGM_GOALKEEPING, _ => Game.GameMode };
		Dress();
		Reset(file);
	}
}
