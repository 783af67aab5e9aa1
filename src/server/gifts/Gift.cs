using Zt4Proto;

namespace Server;

/// <summary>An item that a player has received as part of a reward.</summary>
/// <param name="Content">The cards, items and money that the player got, with the player's old and new amounts</param>
/// <param name="IsChest">Whether the content comes from a chest or pack and is shown as such</param>
sealed record Gift(uint Item, int Count, ChestContent Content, bool IsChest)
{
	/// <summary>The client converts the count to a signed number, so -1 (permanent) arrives correctly.</summary>
	public PackageItem AsPackage() => new() { Id = Item, Count = (uint)Count, Content = IsChest ? Content : null };
}
