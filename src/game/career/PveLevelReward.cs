namespace ZT4.Client;

/// <param name="id">global id</param>
public sealed record PveLevelReward(int id, int count);
