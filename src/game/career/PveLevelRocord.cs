namespace ZT4.Client;

/// <summary>How far the player is with one level.</summary>
public sealed class PveLevelRocord
{
	public int baseNum { get; init; }
	public int subNum { get; init; }

	public bool complete;
}
