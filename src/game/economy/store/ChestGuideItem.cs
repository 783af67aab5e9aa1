namespace ZT4.Client;

/// <summary>A chest to which the player is led once he has more diamonds than this. The empty one stands for none.</summary>
public record struct ChestGuideItem(int diamondCount, int chestId, bool isGuided);
