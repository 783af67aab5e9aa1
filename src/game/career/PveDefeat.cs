using System.Globalization;

namespace ZT4.Client;

/// <summary>Says in a word why a task was lost.</summary>
public static class PveDefeat
{
	/// <summary>Game units above the grass up to which a shot goes under or into everything.</summary>
	const float LowAim = 60;

	/// <param name="met">the first thing that the ball hit on its way, as the table calls it; empty for none</param>
	public static string Why(PveLevelSetting task, string met)
	{
		var career = PVEServer.Instance;
		if (task.IsSeries)
			return string.Format(CultureInfo.InvariantCulture, Text("Time"), career.Points, task.Wanted);
		if (task.mode == PveMode.Keeping)
			return Text("In");
		if (career.Collide)
			return Text("Stands");
		if (task.mode is PveMode.KnockDown or PveMode.Target && met.Length == 0)
			return Text("Missed");
		return Ball.GetBall() is { } ball ? NoGoal(ball, met) : "";
	}

	/// <summary>Why this shot did not score.</summary>
	public static string NoGoal(Ball ball, string met) => met.Length > 0 ? Text(met) : GoalResultText.TextOf(VC_Shooting7.WhyNoGoal(ball));

	/// <summary>How to get over what the ball hit. Null for what runs or drives out of the way, and for a ball that was not to rise.</summary>
	public static string? Help(Ball? ball, string met) =>
		VC_PveBlocking.Stands(met) && ball?.BallTargetPos.Z > LowAim ? (string)TextManager.Instance["TXT_PVE_Help_Over"] : null;

	static string Text(string reason) => TextManager.Instance["TXT_PVE_Lost_" + reason];
}
