namespace ZT4.Client;

/// <summary>A chest that the store recommends when the player has enough diamonds.</summary>
public record struct ChestGuideItem(int diamondCount, int chestId, bool isGuided);
