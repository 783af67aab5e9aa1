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
		var copy = player.Clone();
		foreach (var mail in copy.Mails.Where(static m => !m.Geted))
			foreach (var attachment in mail.Attachment?.Attach ?? [])
				Add(attachment.GlobalId, attachment.Count);
		var game = copy.Tasks.Game ?? new();
		foreach (var (item, count) in game.Prizes)
			Add(item, game.Doubled ? 2 * count : count);
		if (copy.Awards.UnclaimedChestLevel > 0)
			Add(world.LevelChests.Message.Rewards[copy.Awards.UnclaimedChestLevel - 1].RewardId, 1);
		Add(Server.Wallet.CoinItem, copy.Coins + (copy.Matches.Stake?.Coins ?? 0));
		Add(Server.Wallet.DiamondItem, copy.Diamonds);
		copy.Energy += copy.Matches.Stake?.Energy ?? 0;
		if (copy.Career.NextTask == 1)
			copy.Career.Energy++;
		(copy.Career.Level, copy.Career.NextTask, copy.Career.BegunAt, copy.Career.EnergyRefillStart) = (0, 0, 0, 0);
		copy.Mails.Clear();
		copy.Tutorial.Clear();
		// Ignore settings that the player can choose freely.
		copy.Slots.Clear();
		copy.Wardrobe.WornParts.Clear();
		copy.Wardrobe.Face = null;
		// Ignore how many videos and chests the client may still report for daily tasks, because these counters aren't rewards.
		foreach (var counter in copy.Today.Counts.Keys.Where(static k => k.EndsWith("allowed")).ToArray())
			copy.Today.Counts.Remove(counter);
		game.Prizes.Clear();
		copy.UnconfirmedRewards.Clear();
		copy.LastRewardId = 0;
		(copy.Awards.UnclaimedChestLevel, copy.Coins, copy.Diamonds, copy.Matches.Stake) = (0, 0, 0, null);
		(copy.LastSeen, copy.LastMailId, copy.EnergyRefillStart) = (0, 0, 0);
		Read(copy, "");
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
	public static IEnumerable<(string What, long One, long Other)> Differences(Dictionary<string, long> one, Dictionary<string, long> other) =>
		from name in one.Keys.Union(other.Keys).Order(StringComparer.Ordinal)
		let pair = (name, one.GetValueOrDefault(name), other.GetValueOrDefault(name))
		where Math.Abs(pair.Item2 - pair.Item3) > (pair.Item2 > MinTimestamp && pair.Item3 > MinTimestamp ? TimeTolerance : 0)
		select pair;

	/// <summary>Returns the names of all fields that aren't set.</summary>
	public static IEnumerable<string> UnsetFields(IMessage message) =>
		from field in message.Descriptor.Fields.InDeclarationOrder()
		where field.Accessor.GetValue(message) is null or 0 or 0L or 0u or false or ICollection { Count: 0 }
		select $"{message.Descriptor.Name}.{field.Name}";
}
