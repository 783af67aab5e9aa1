using Zt4Proto;

namespace Server;

/// <summary>An item that a player has received as part of a reward.</summary>
sealed record Gift(uint Item, int Count, ChestContent Content, bool IsChest)
{
	public PackageItem AsPackage() => new() { Id = Item, Count = (uint)Count, Content = IsChest ? Content : null };
}
