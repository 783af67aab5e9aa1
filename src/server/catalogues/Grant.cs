using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>
/// An item of a reward and its amount. An amount of -1 stands for unlimited use of the item or, for energy, for a complete refill.
/// </summary>
readonly record struct Grant(uint Item, int Count)
{
	/// <summary>Converts the item to the message type that packs, tasks and winning streaks use.</summary>
	public Attachment AsAttachment() => new() { GlobalId = Item, Count = Count, Parsed = true };

	/// <exception cref="FormatException">An entry doesn't have the form "item>count".</exception>
	public static List<Grant> ParseList(string text)
	{
		List<Grant> grants = [];
		foreach (var part in text.Split('|', StringSplitOptions.RemoveEmptyEntries))
			grants.Add(part.Split('>') is [var item, var count]
				&& uint.TryParse(item, CultureInfo.InvariantCulture, out var id)
				&& int.TryParse(count, CultureInfo.InvariantCulture, out var number)
				? new(id, number)
				: throw new FormatException($"\"{part}\" must have the form item>count"));
		return grants;
	}
}
