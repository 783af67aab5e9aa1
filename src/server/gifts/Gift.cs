using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>An item that a player has received, for example as a reward. The item can be a chest that contains other items.</summary>
/// <param name="Content">The contents of a chest, or the item itself. Empty for items that chests never contain, such as energy</param>
/// <param name="IsChest">Whether the item is a chest or pack. If so, the client also shows its contents</param>
sealed record Gift(uint Item, int Count, ChestContent Content, bool IsChest)
{
	/// <summary>Whether an item of this kind is a chest or pack.</summary>
	public static bool HasChest(IndexType kind) => kind is IndexType.ChestDrop or IndexType.SkillPack;

	/// <summary>
	/// Returns the message that tells the client about this gift. For a permanent item, the count -1 is sent as an unsigned number, which
	/// the client converts back.
	/// </summary>
	public PackageItem AsPackage() => new() { Id = Item, Count = (uint)Count, Content = IsChest ? Content : null };
}
