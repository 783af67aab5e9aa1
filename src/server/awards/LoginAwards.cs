using Google.Protobuf.Collections;
using Zt4Proto;

namespace Server;

/// <summary>A reward for every day on which the player comes: 42 of them, of which the last block then repeats.</summary>
sealed class LoginAwards
{
	const string Taken = "login award";
	const int BlockDays = 14;

	readonly World world;
	readonly int repeatFrom;
	readonly List<loginAwardDatas> days = [];
	readonly List<List<Grant>> rewards = [];

	public LoginAwards(World world)
	{
		this.world = world;
		repeatFrom = world.Settings.Int("DailyAward", "repeat_from");
		foreach (var row in world.Catalogues.Tables.Read("daily-login"))
		{
			var day = row.Into<loginAwardDatas>();
			rewards.Add(row.Grants("Reward_List"));
			if (day.Day != rewards.Count || rewards[^1].Count == 0)
				throw row.Fault($"day {day.Day} is out of order or empty");
			(day.LoginAwardGlobalId, day.LoginAwardNum) = (rewards[^1][0].Item, (uint)rewards[^1][0].Count);
			days.Add(day);
		}
	}

	public bool IsDue(Player player) => !world.Today(player).ContainsKey(Taken);

	public DailyAward Message(Player player)
	{
		// The game counts down to whole days after the start of the block.
		var start = world.NextMidnight - 86400L * ((player.Awards.LoginDay - 1) % BlockDays + (IsDue(player) ? 1 : 0));
		return new() { Loginlastawardindex = (uint)player.Awards.LoginDay, LoginAwardDatas = { days }, StartAwardTime = (uint)start };
	}

	public List<Gift> Take(Player player)
	{
		if (!IsDue(player))
			return [];

		world.Today(player)[Taken] = 1;
		return world.Gifts.Give(player, GoOn(player), "login award");
	}

	/// <summary>The reward of a day on which he came and did not take it.</summary>
	public IEnumerable<Grant> UnclaimedRewards(Player player, MapField<string, int> day) => day.ContainsKey(Taken) ? [] : GoOn(player);

	/// <summary>This day's reward; the next one is due from now on.</summary>
	List<Grant> GoOn(Player player)
	{
		var reward = rewards[player.Awards.LoginDay - 1];
		if (++player.Awards.LoginDay > days.Count)
			player.Awards.LoginDay = repeatFrom;
		return reward;
	}
}
