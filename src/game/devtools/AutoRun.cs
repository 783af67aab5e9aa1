namespace ZT4.Client;

/// <summary>A run of automatic shots and what was chosen for it. It outlives the view, which opens anew for each shot.</summary>
public sealed class AutoRun
{
	public bool isStart { get; set; }

	/// <summary>The settings show.</summary>
	public bool isExpande { get; set; } = true;

	/// <summary>Of the lists; the first skill is none.</summary>
	public int skillDropDwonIndex { get; set; }
	public int skillLevelDownIndex { get; set; }

	public int loopTime { get; set; } = 100;
	public int winTime { get; set; }
	public int totalTime { get; set; }

	public AutoKickConfig? lastKickConfig { get; set; }
}
