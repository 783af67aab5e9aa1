namespace ZT4.Client;

/// <summary>How far the player is with one level.</summary>
public sealed class PveLevelRocord
{
	public int baseNum, subNum;

	public bool complete;
}
