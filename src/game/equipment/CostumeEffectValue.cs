namespace ZT4.Client;

/// <summary>The bonuses for wearing complete costumes, such as extra fans and coins.</summary>
public record struct CostumeEffectValue(int ticket, int lucky, int fans, int gold);
