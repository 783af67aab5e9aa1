namespace ZT4.Client;

/// <summary>The rarity of an item. The server defines the numbers, and they aren't in order of rarity.</summary>
public enum Rarity
{
	BASIC = 1,
	COMMON = 10,
	RARE = 8,
	EPIC = 7,
}
