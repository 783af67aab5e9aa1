using Google.Protobuf.Collections;
using Zt4Proto;

namespace Server;

/// <summary>
/// Gives players a reward on each day on which they log in. After the last day of the calendar, its final two weeks repeat.
/// </summary>
sealed class LoginAwards
{
	const string TakenCounter = "login award";
	const int DaysPerPage = 14;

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
			var day = row.ToMessage<loginAwardDatas>();
			rewards.Add(row.Grants("Reward_List"));
			if (day.Day != rewards.Count || rewards[^1].Count == 0)
				throw row.Fault($"day {day.Day} is out of order or empty");
			(day.LoginAwardGlobalId, day.LoginAwardNum) = (rewards[^1][0].Item, (uint)rewards[^1][0].Count);
			days.Add(day);
		}
	}

	public bool IsDue(Player player) => !world.DailyCounters(player).ContainsKey(TakenCounter);

	public DailyAward Message(Player player)
	{
		// Calculate when the current two weeks of the login calendar began. The date is wrong if the player has missed a day. This doesn't
		// matter, because the client only uses the time of day, to show how long the player has to wait for the next reward.
		var start = world.NextMidnight - 86400L * ((player.Awards.LoginDay - 1) % DaysPerPage + (IsDue(player) ? 1 : 0));
		return new() { Loginlastawardindex = (uint)player.Awards.LoginDay, LoginAwardDatas = { days }, StartAwardTime = (uint)start };
	}

	public List<Gift> Take(Session session)
	{
		var player = session.Player;
		if (!IsDue(player))
			return [];

		world.DailyCounters(player)[TakenCounter] = 1;
		return world.Gifts.GiveInAnswer(session, TakeNextReward(player), "login award");
	}

	/// <summary>Returns the login reward of an earlier day if the player didn't claim it.</summary>
	public IEnumerable<Grant> UnclaimedRewards(Player player, MapField<string, int> day) =>
		day.ContainsKey(TakenCounter) ? [] : TakeNextReward(player);

	/// <summary>Returns the player's current login reward and moves on to the next one.</summary>
	List<Grant> TakeNextReward(Player player)
	{
		var reward = rewards[player.Awards.LoginDay - 1];
		if (++player.Awards.LoginDay > days.Count)
			player.Awards.LoginDay = repeatFrom;
		return reward;
	}
}
