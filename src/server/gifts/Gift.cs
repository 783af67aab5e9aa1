using Zt4Proto;

namespace Server;

/// <summary>An item that a player has received as part of a reward.</summary>
/// <param name="Content">What the player got, including their old and new balances</param>
/// <param name="IsChest">Whether to show the item as a chest or pack</param>
sealed record Gift(uint Item, int Count, ChestContent Content, bool IsChest)
{
	/// <summary>The client converts the count to a signed number, so -1 (permanent) arrives correctly.</summary>
	public PackageItem AsPackage() => new() { Id = Item, Count = (uint)Count, Content = IsChest ? Content : null };
}
