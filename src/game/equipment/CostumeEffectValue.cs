namespace ZT4.Client;

/// <summary>What completely worn costumes bring besides attributes.</summary>
public record struct CostumeEffectValue(int ticket, int lucky, int fans, int gold);
