using Engine;

namespace ZT4.Client;

/// <summary>
/// Lets developers change the crowd and the graphics quality while the game is running, to see how they affect performance.
/// </summary>
public sealed class PerformanceTestUI : Component
{
	protected override void OnStarted()
	{
		if (Node.Get<Toggle>("CrowdMoves") is { } moves)
		{
			moves.IsOn = Crowd.IsAnimated;
			moves.Changed += OnAnimEnable;
		}
		if (Node.Get<Slider>("CrowdCount") is { } count)
		{
			(count.Min, count.Max, count.Whole, count.Value) = (0, Crowd.Groups.Length, true, Crowd.VisibleGroups);
			count.Changed += value => OnCrowdCount((int)value);
		}
		if (Node.Get<Dropdown>("Quality") is { } quality)
		{
			quality.Value = Application.GetGraphicsQuality() - 1;
			quality.Changed += static value => Application.SetGraphicsQuality(value + 1);
		}
	}

	public static void OnAnimEnable(bool on) => Crowd.IsAnimated = on;

	/// <summary>Shows only the first groups of the crowd.</summary>
	public static void OnCrowdCount(int count) => Crowd.VisibleGroups = count;
}
