using Zt4Proto;

namespace Server;

/// <summary>What a player has been given for one entry of a reward.</summary>
/// <param name="Content">The cards, items and money inside, each with the state before and after.</param>
/// <param name="IsChest">The content is that of an opened chest or pack, to be shown as such.</param>
sealed record Gift(uint Item, int Count, ChestContent Content, bool IsChest)
{
	/// <summary>The game reads the count as a signed number: -1 is for ever.</summary>
	public PackageItem AsPackage() => new() { Id = Item, Count = (uint)Count, Content = IsChest ? Content : null };
}
