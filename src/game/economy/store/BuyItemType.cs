namespace ZT4.Client;

/// <summary>The type of a purchase: a new one, or an earlier one that the player has paid for but not received.</summary>
public enum BuyItemType { NORMALBUY, REISSUE }
