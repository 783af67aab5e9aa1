using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Something to give: an item by its global id and how much of it. A count of -1 fills up or lasts for ever.</summary>
readonly record struct Grant(uint Item, int Count)
{
	/// <summary>As packs, tasks and streaks show it.</summary>
	public Attachment AsAttachment() => new() { GlobalId = Item, Count = Count, Parsed = true };

	/// <exception cref="FormatException">An entry is not "item>count".</exception>
	public static List<Grant> ParseList(string text)
	{
		List<Grant> grants = [];
		foreach (var part in text.Split('|', StringSplitOptions.RemoveEmptyEntries))
			grants.Add(part.Split('>') is [var item, var count]
				&& uint.TryParse(item, CultureInfo.InvariantCulture, out var id)
				&& int.TryParse(count, CultureInfo.InvariantCulture, out var number)
				? new(id, number)
				: throw new FormatException($"\"{part}\" is not an item and its count"));
		return grants;
	}
}
