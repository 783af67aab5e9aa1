namespace ZT4.Client;

/// <summary>The chest that a new player is led to, and the diamonds he was given for it.</summary>
public sealed record ChestGuideItem(int chestId, int diamondCount, bool isGuided);
