/*
 * Fires automatic shots at the robot keeper and counts goals as successes, with VC_AutoRun as the
 * base that drives the run. OnOpen loads the saved shots once, OnShotEnded keeps the list of shots
 * that scored up to date, and OnRunEnded writes the report line and saves the list. The run's
 * counters and the list are static, so they outlive a single component and are shared by later
 * ones.
 */
using System.Globalization;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Takes a series of shots against a robot and reports how many were goals.</summary>
public sealed class VC_TestAutoKick : VC_AutoRun
{
	const int BestGrade = 50;

	static readonly AutoRun run = new();

	static readonly List<SyncShootingCmdMsg> AICantCatchBallParas = [];

	static bool hasLoadedShots;

	protected override AutoRun AutoRun => run;

	protected override E_GAME_MODE Mode => E_GAME_MODE.EGM_SHOOTING;

	protected override SkillType RoleSkillType => SkillType.ShootSkill;

	static string ShotsFile => Path.Combine(SavedSettings.Folder, "AutoKickDebug.bin");

	static string ReportFile => Path.Combine(SavedSettings.Folder, "AutoKick.txt");

	protected override bool IsSuccess(BallResult result) => result == BallResult.Goal;

	public override void OnOpen(object?[] paras)
	{
		// The flag keeps later openings from replacing the list in memory with the older one on
		// disk.
		if (!hasLoadedShots)
			Fault.Guard(static () => RevertCantCatchBallPara(ShotsFile), "Loading the shots that no robot caught");
		hasLoadedShots = true;
		base.OnOpen(paras);
	}

	protected override void OnShotEnded(bool won)
	{
		// The list holds shots whose latest result was a goal. A known shot that fails is removed,
		// and a repeated goal isn't added twice. The clone keeps the entry independent of the
		// ball's own object.
		var shot = ball!.GetLastShootPara();
		if (!won)
			AICantCatchBallParas.RemoveAll(known => known.BallParams.Equals(shot));
		else if (!AICantCatchBallParas.Exists(known => known.BallParams.Equals(shot)))
			AICantCatchBallParas.Add(new() { BallParams = shot.Clone() });
	}

	public static void RevertCantCatchBallPara(string path)
	{
		// Clearing comes first, so a missing file leaves an empty list instead of old entries.
		AICantCatchBallParas.Clear();
		if (!File.Exists(path))
			return;
		var bytes = File.ReadAllBytes(path);
		int head = 0, end = bytes.Length;
		AICantCatchBallParas.AddRange(Coder.DecodeMessage(bytes, ref head, ref end).OfType<SyncShootingCmdMsg>());
	}

	public static void DumpAiCantCatchBallPara(string path) => SafeFile.Write(path, [.. AICantCatchBallParas.SelectMany(Coder.Encode)]);

	protected override string Report(float rate)
	{
		var grade = (int)(oppPlayer!.Profile.BasicData?.RobotGrade ?? 0);
		float timing = GetSetting("RobTimingOffsetBySkill"), accuracy = GetSetting("RobAccuracyOffsetBySkill");
		var (positionScale, timeScale) = InterpolateScales(grade);
		return $"WinRate:{Format(rate)}%\n total:{run.FinishedRuns},win:{run.SuccessfulRuns} lose:{run.FinishedRuns - run.SuccessfulRuns}"
			+ $"\ntime offset:{Format(timing)} posOffset:{Format(accuracy)}"
			+ $"\nreal time offset:{(int)(timing * AtGrade("RobTiming", grade))}\nreal pos offset:{(int)(accuracy * AtGrade("RobAccuracy", grade))}"
			+ $"\nrobKeepPosOffsetScale:{Format(positionScale)} (unused)\nrobKeepTimeOffsetScale:{Format(timeScale)} (unused)";
	}

	static float GetSetting(string key) => Player.GetKeeperConfig<float>(key);

	/// <summary>
	/// The setting that ends in Max acts as a lower limit. With Min 100, Step -2 and Max 20, grade
	/// 10 gives 80 and grade 50 gives 20.
	/// </summary>
	static float AtGrade(string name, int grade) =>
		MathF.Max(GetSetting(name + "Min") + grade * GetSetting(name + "Step"), GetSetting(name + "Max"));

	static (float PositionScale, float TimeScale) InterpolateScales(int grade)
	{
		// Grades count from 1, so grade 20 still belongs to the step from 10 to 20. Grade 23
		// becomes index 22, which gives tens 2 and units 2: three tenths of the way from the
		// setting ending in 20 to the one ending in 30. Grade 50 lands exactly on 50, and higher
		// grades get the neutral scale 1.
		var gradeIndex = grade - 1;
		if (gradeIndex >= BestGrade)
		{
			Log.Error("rob level error");
			return (1, 1);
		}
		var (tens, units) = (gradeIndex / 10, gradeIndex % 10);
		return (Interpolate("RobKeepPosOffsetScale"), Interpolate("RobKeepTimeOffsetScale"));

		float Interpolate(string name)
		{
			float from = GetSetting($"{name}{tens}0"), to = GetSetting($"{name}{tens + 1}0");
			return from - (from - to) / 10 * (units + 1);
		}
	}

	protected override void OnRunEnded(string report)
	{
		var config = run.LastKickConfig!;
		var skill = SkillManager.Instance.GetSkillById(config.SkillId)?.SkillName ?? "none";
		var line = TimeHelper.LocalTime.ToString("hh:mm:ss:", CultureInfo.InvariantCulture)
			+ $"skill:{skill} level:{config.SkillLv} loop time:{config.LoopTime} {report}\n";
		Log.Info(line);
		try
		{
			File.AppendAllText(ReportFile, line);
			DumpAiCantCatchBallPara(ShotsFile);
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			// The alert repeats the report, so the result can still be read when a file can't be
			// written.
			MessageBox.ShowAlertBox($"{report}\n{e.Message}");
		}
	}
}
