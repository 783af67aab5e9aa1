namespace ZT4.Client;

/// <summary>What a job has to say: "prograss" with its speed, "download" with the finished file, "extract".</summary>
public sealed record NotiData(string evName, object? evParam);
