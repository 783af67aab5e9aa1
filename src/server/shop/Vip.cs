/*
 * Loads the level table once, for the client's message and for UpdateLevel, which uses a player's
 * VipLevel as the index of the next level to reward.
 */
using Zt4Proto;

namespace Server;

/// <summary>Manages membership levels, which players reach by collecting points.</summary>
sealed class Vip
{
	readonly World world;
	readonly List<(VipConfig Level, List<Grant> Rewards)> levels = [];

	public VipConfigMsg Message { get; } = new();

	public Vip(World world)
	{
		this.world = world;
		foreach (var row in world.Catalogues.Tables.Read("vip"))
		{
			var level = row.ToMessage<VipConfig>();
			// Levels must run 1, 2, 3 without gaps, because level n is looked up at index n - 1.
			if (level.Level != levels.Count + 1)
				throw row.Fault($"level {level.Level} is out of order");
			var rewards = row.Grants("rewards");
			level.Rewards.Add(rewards.Select(r => r.AsAttachment()));
			levels.Add((level, rewards));
			Message.Configs.Add(level);
		}
	}

	/// <summary>Gives the player the rewards of all membership levels that they have newly reached.</summary>
	public void UpdateLevel(Player player)
	{
		List<Grant> rewards = [];
		// For example, with thresholds of 100, 200 and 500, a player at level 0 with 250 points
		// gets two rewards and stops at level 2.
		while (player.VipLevel < levels.Count && levels[player.VipLevel].Level.Exp <= player.VipExp)
			rewards.AddRange(levels[player.VipLevel++].Rewards);
		if (rewards.Count == 0)
			return;

		if (world.Online.TryGetValue(player.Id, out var session) && session.HasLoadedProfile)
			world.Gifts.GiveAndShow(session, rewards, "membership level", "vip");
		else
			world.Gifts.Give(player, rewards, "membership level");
	}
}
