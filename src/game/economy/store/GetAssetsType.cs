namespace ZT4.Client;

/// <summary>The currency that the player doesn't have enough of.</summary>
public enum GetAssetsType { Coin, Gem }
