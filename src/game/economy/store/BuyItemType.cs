namespace ZT4.Client;

/// <summary>How a purchase reached the client: the player has just made it, or it's an earlier one that was never delivered.</summary>
public enum BuyItemType { NORMALBUY, REISSUE }
