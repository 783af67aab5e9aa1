namespace ZT4.Client;

/// <summary>The settings for a series of automatic shots in the practice range.</summary>
public sealed record AutoKickConfig(int SkillId, int SkillLv, int LoopTime, bool IsKeepMode);
