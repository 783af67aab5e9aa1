namespace ZT4.Client;

/// <summary>The rarity of an item. The values aren't in order of rarity, because the server defines them.</summary>
public enum Rarity
{
	BASIC = 1,
	COMMON = 10,
	RARE = 8,
	EPIC = 7,
}
