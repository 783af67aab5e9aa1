namespace ZT4.Client;

/// <summary>Distinguishes new purchases from earlier ones that were never delivered.</summary>
public enum BuyItemType { NORMALBUY, REISSUE }
