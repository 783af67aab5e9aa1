namespace ZT4.Client;

/// <summary>A run of automatic shots and what was chosen for it. It outlives the view, which opens anew for each shot.</summary>
public sealed class AutoRun
{
	public bool IsStarted { get; set; }

	/// <summary>The settings show.</summary>
	public bool IsExpanded { get; set; } = true;

	/// <summary>Of the lists; the first skill is none.</summary>
	public int SkillIndex { get; set; }
	public int SkillLevelIndex { get; set; }

	public int LoopTime { get; set; } = 100;
	public int WinTime { get; set; }
	public int TotalTime { get; set; }

	public AutoKickConfig? LastKickConfig { get; set; }
}
