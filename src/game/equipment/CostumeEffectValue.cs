namespace ZT4.Client;

/// <summary>The total bonuses for the complete costumes that a player wears, such as extra fans and coins.</summary>
public record struct CostumeEffectValue(int ticket, int lucky, int fans, int gold);
