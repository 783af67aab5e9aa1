namespace ZT4.Client;

/// <summary>
/// Keeps the settings and results of a series of automatic shots, because the practice range is opened again for each shot.
/// </summary>
public sealed class AutoRun
{
	public bool IsStarted { get; set; }

	/// <summary>Whether the settings for automatic shots are visible.</summary>
	public bool IsExpanded { get; set; } = true;

	/// <summary>The selected entry in the list of skills. The first entry (0) means that no skill is used.</summary>
	public int SkillIndex { get; set; }
	public int SkillLevelIndex { get; set; }

	public int LoopTime { get; set; } = 100;
	public int SuccessfulRuns { get; set; }
	public int FinishedRuns { get; set; }

	public AutoKickConfig? LastKickConfig { get; set; }
}
