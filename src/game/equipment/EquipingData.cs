namespace ZT4.Client;

/// <summary>An item that a player wears.</summary>
public record struct EquipingData(uint id, uint rank, float dyeHue);
