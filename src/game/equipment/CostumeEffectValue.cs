namespace ZT4.Client;

/// <summary>What the player gets for wearing complete costumes, in addition to better attributes.</summary>
public record struct CostumeEffectValue(int ticket, int lucky, int fans, int gold);
