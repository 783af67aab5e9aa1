namespace ZT4.Client;

/// <summary>Whether the player has just made a purchase, or an earlier purchase was found that hasn't been delivered yet.</summary>
public enum BuyItemType { NORMALBUY, REISSUE }
