namespace ZT4.Client;

/// <summary>Distinguishes new purchases from earlier ones that the player has paid for but not received.</summary>
public enum BuyItemType { NORMALBUY, REISSUE }
