using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>Something that the player got.</summary>
/// <param name="number">-1 for without limit or for ever</param>
public sealed class VC_GiftItem(int id, int number, IndexType type = default)
{
	public int id = id, number = number;

	public IndexType type = type;
}
