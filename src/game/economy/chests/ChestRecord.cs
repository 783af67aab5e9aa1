namespace ZT4.Client;

/// <summary>Counts the free chests and the league chests that the player can open.</summary>
public sealed class ChestRecord
{
	public int free_owner_count { get; private set; }

	public int league_owned_count { get; private set; }

	public void SetFreeCount(int owned) => free_owner_count = owned;

	public void SetLeagueCount(int owned) => league_owned_count = owned;
}
