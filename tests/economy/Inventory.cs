using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Zt4Proto;

namespace Tests;

/// <summary>
/// Lists everything that the server stores for a player, including uncollected rewards. Each reward counts the same, no matter where it's
/// stored.
/// </summary>
static class Inventory
{
	/// <summary>Larger numbers are Unix timestamps, because no player can own this many items.</summary>
	const long MinTimestamp = 1_000_000_000;

	/// <summary>How much timestamps may differ between two snapshots, in seconds.</summary>
	const long TimeTolerance = 180;

	public static Dictionary<string, long> Of(Server.World world, Server.Player player)
	{
		Dictionary<string, long> items = [];
		var remaining = player.Clone();
		foreach (var mail in remaining.Mails.Where(static m => !m.Geted))
			foreach (var attachment in mail.Attachment?.Attach ?? [])
				Add(attachment.GlobalId, attachment.Count);
		var game = remaining.Tasks.Game ?? new();
		foreach (var (item, count) in game.Prizes)
			Add(item, game.Doubled ? 2 * count : count);
		if (remaining.Awards.UnclaimedChestLevel > 0)
			Add(world.LevelChests.Message.Rewards[remaining.Awards.UnclaimedChestLevel - 1].RewardId, 1);
		Add(Server.Wallet.CoinItem, remaining.Coins + (remaining.Matches.Stake?.Coins ?? 0));
		Add(Server.Wallet.DiamondItem, remaining.Diamonds);
		remaining.Energy += remaining.Matches.Stake?.Energy ?? 0;
		if (remaining.Career.NextTask == 1)
			remaining.Career.Energy++;
		(remaining.Career.Level, remaining.Career.NextTask, remaining.Career.BegunAt, remaining.Career.EnergyRefillStart) = (0, 0, 0, 0);
		remaining.Mails.Clear();
		remaining.Tutorial.Clear();
		// Ignore settings that the player can choose freely.
		remaining.Slots.Clear();
		remaining.Wardrobe.WornParts.Clear();
		remaining.Wardrobe.Face = null;
		// Ignore how many videos and chests the client may still report for daily tasks, because these counters aren't rewards.
		foreach (var counter in remaining.Today.Counts.Keys.Where(static k => k.EndsWith("allowed")).ToArray())
			remaining.Today.Counts.Remove(counter);
		game.Prizes.Clear();
		remaining.UnconfirmedRewards.Clear();
		remaining.LastRewardId = 0;
		(remaining.Awards.UnclaimedChestLevel, remaining.Coins, remaining.Diamonds, remaining.Matches.Stake) = (0, 0, 0, null);
		(remaining.LastSeen, remaining.LastMailId, remaining.EnergyRefillStart) = (0, 0, 0);
		Read(remaining, "");
		return items;

		void Add(uint item, long count) => items[$"item {item}"] = items.GetValueOrDefault($"item {item}") + count;

		void Read(object? value, string path)
		{
			switch (value)
			{
				case IMessage message:
					foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
						Read(field.Accessor.GetValue(message), $"{path} {field.Name}");
					break;
				case IDictionary map:
					foreach (DictionaryEntry entry in map)
						Read(entry.Value, $"{path} {entry.Key}");
					break;
				case IList list:
					for (var i = 0; i < list.Count; i++)
						Read(list[i], $"{path} {i}");
					break;
				case bool or int or uint or long or ulong or Enum:
					if (Convert.ToInt64(value) is not 0 and var number)
						items[path.Trim()] = number;
					break;
			}
		}
	}

	/// <summary>Returns the values that differ between two snapshots.</summary>
	public static IEnumerable<(string Name, long Before, long After)> Differences(
		Dictionary<string, long> before, Dictionary<string, long> after) =>
		from name in before.Keys.Union(after.Keys).Order(StringComparer.Ordinal)
		let pair = (name, before.GetValueOrDefault(name), after.GetValueOrDefault(name))
		where Math.Abs(pair.Item2 - pair.Item3) > (pair.Item2 > MinTimestamp && pair.Item3 > MinTimestamp ? TimeTolerance : 0)
		select pair;

	/// <summary>Returns the names of all fields that aren't set.</summary>
	public static IEnumerable<string> UnsetFields(IMessage message) =>
		from field in message.Descriptor.Fields.InDeclarationOrder()
		where field.Accessor.GetValue(message) is null or 0 or 0L or 0u or false or ICollection { Count: 0 }
		select $"{message.Descriptor.Name}.{field.Name}";
}
