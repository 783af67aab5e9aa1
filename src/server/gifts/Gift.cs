using Zt4Proto;

namespace Server;

/// <summary>An item that a player has received as part of a reward.</summary>
/// <param name="Content">The cards, items and money that the player has received</param>
/// <param name="IsChest">Whether the item is a chest or pack, so that the client also shows its content</param>
sealed record Gift(uint Item, int Count, ChestContent Content, bool IsChest)
{
	/// <summary>
	/// Returns the message that tells the client about this gift. For a permanent item, the count -1 is sent as an unsigned number, which the
	/// client converts back.
	/// </summary>
	public PackageItem AsPackage() => new() { Id = Item, Count = (uint)Count, Content = IsChest ? Content : null };
}
