namespace ZT4.Client;

/// <summary>Whether a purchase was just made, or found again later because it had never been handed out.</summary>
public enum BuyItemType { NORMALBUY, REISSUE }
