namespace ZT4.Client;

/// <summary>One item as any player wears it.</summary>
public record struct EquipingData(uint id, uint rank, float dyeHue);
