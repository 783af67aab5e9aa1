namespace ZT4.Client;

/// <summary>The player's chests as the server counts them. Times are UTC seconds.</summary>
public sealed class ChestRecord
{
	public int free_opened_count, free_owner_count, league_goal_diff_count, guide_gained_count, gained_count, league_owned_count, league_today_can_gained_count;

	public long free_last_time, league_next_time, next_reset_free_time;
}
