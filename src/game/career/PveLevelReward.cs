namespace ZT4.Client;

/// <param name="id">The global ID of the item</param>
public sealed record PveLevelReward(int id, int count);
