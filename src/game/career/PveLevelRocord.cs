namespace ZT4.Client;

/// <summary>How far the player is with one level.</summary>
public sealed class PveLevelRocord(int baseNum, int subNum, bool complete = false)
{
	public int baseNum { get; } = baseNum;
	public int subNum { get; } = subNum;

	public bool complete { get; private set; } = complete;

	/// <summary>Won, or open again.</summary>
	public void Mark(bool won) => complete = won;
}
