using System.Globalization;

namespace ZT4.Client;

/// <summary>Says in a word why a task was lost.</summary>
public static class PveDefeat
{
	/// <param name="met">the first thing that the ball hit on its way, as the table calls it; empty for none</param>
	public static string Why(PveLevelSetting task, string met)
	{
		var career = PVEServer.Instance;
		if (task.IsSeries)
			return string.Format(CultureInfo.InvariantCulture, Text("Time"), task.mode == PveMode.Keeping ? career.SaveCount : career.GoalCount, task.Wanted);
		if (task.mode == PveMode.Keeping)
			return Text("In");
		if (task.mode is PveMode.KnockDown or PveMode.Target && met.Length == 0)
			return Text(task.mode == PveMode.KnockDown && career.Collide ? "Stands" : "Missed");
		return Ball.GetBall() is { } ball ? NoGoal(ball, met) : "";
	}

	/// <summary>Why this shot did not score.</summary>
	public static string NoGoal(Ball ball, string met) => met.Length > 0 ? Text(met) : GoalResultText.TextOf(VC_Shooting7.WhyNoGoal(ball));

	static string Text(string reason) => TextManager.Instance["TXT_PVE_Lost_" + reason];
}
