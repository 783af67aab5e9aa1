namespace ZT4.Client;

/// <summary>The bonuses for the complete costumes that a player wears, such as more energy, fans or coins.</summary>
public record struct CostumeEffectValue(int ticket, int lucky, int fans, int gold);
