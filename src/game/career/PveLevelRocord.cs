namespace ZT4.Client;

/// <summary>The player's progress in one career task.</summary>
public sealed class PveLevelRocord(int baseNum, int subNum, bool complete = false)
{
	public int baseNum { get; } = baseNum;
	public int subNum { get; } = subNum;

	public bool complete { get; private set; } = complete;

	/// <summary>Marks the career task as won or as open again.</summary>
	public void SetCompleted(bool won) => complete = won;
}
