namespace ZT4.Client;

/// <summary>How rare an item is. The values are the server's and do not follow the order of worth.</summary>
public enum Rarity
{
	BASIC = 1,
	COMMON = 10,
	RARE = 8,
	EPIC = 7,
}
