namespace ZT4.Client;

/// <summary>
/// A chest that is recommended when the player has more diamonds than <c>diamondCount</c>. The default value means that no chest is
/// recommended.
/// </summary>
public record struct ChestGuideItem(int diamondCount, int chestId, bool isGuided);
