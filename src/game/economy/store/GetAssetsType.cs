namespace ZT4.Client;

/// <summary>What the player lacks.</summary>
public enum GetAssetsType { Coin, Gem }
