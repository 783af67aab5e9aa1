using Engine;

namespace ZT4.Client;

/// <summary>How much the crowd and the picture's quality cost: both can be changed while a match is watched.</summary>
public sealed class PerformanceTestUI : Component
{
	protected override void OnStarted()
	{
		if (Node.Get<Toggle>("CrowdMoves") is { } moves)
		{
			moves.IsOn = Crowd.Moves;
			moves.Changed += OnAnimEnable;
		}
		if (Node.Get<Slider>("CrowdCount") is { } count)
		{
			(count.Min, count.Max, count.Whole, count.Value) = (0, Crowd.Groups.Length, true, Crowd.Shown);
			count.Changed += value => OnCrowdCount((int)value);
		}
		if (Node.Get<Dropdown>("Quality") is { } quality)
		{
			quality.Value = Application.GetGraphicsQuality() - 1;
			quality.Changed += static value => Application.SetGraphicsQuality(value + 1);
		}
	}

	public static void OnAnimEnable(bool on) => Crowd.Moves = on;

	/// <summary>The first groups show.</summary>
	public static void OnCrowdCount(int count) => Crowd.Shown = count;
}
