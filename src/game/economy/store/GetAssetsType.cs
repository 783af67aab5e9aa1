namespace ZT4.Client;

/// <summary>The currency that the player needs more of.</summary>
public enum GetAssetsType { Coin, Gem }
