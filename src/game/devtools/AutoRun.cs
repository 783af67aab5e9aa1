namespace ZT4.Client;

/// <summary>A run of automatic shots and what was chosen for it. It outlives the view, which opens anew for each shot.</summary>
public sealed class AutoRun
{
	public bool isStart;

	/// <summary>The settings show.</summary>
	public bool isExpande = true;

	/// <summary>Of the lists; the first skill is none.</summary>
	public int skillDropDwonIndex, skillLevelDownIndex;

	public int loopTime = 100, winTime, totalTime;

	public AutoKickConfig? lastKickConfig;
}
