namespace ZT4.Client;

/// <summary>The rarity of an item, with the server's numbers.</summary>
public enum Rarity
{
	BASIC = 1,
	COMMON = 10,
	RARE = 8,
	EPIC = 7,
}
