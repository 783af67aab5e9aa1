namespace ZT4.Client;

/// <summary>The bonuses for wearing complete costumes, apart from attributes.</summary>
public record struct CostumeEffectValue(int ticket, int lucky, int fans, int gold);
