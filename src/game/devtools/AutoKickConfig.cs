namespace ZT4.Client;

/// <summary>The settings for a series of automatic shots in the practice range.</summary>
/// <param name="SkillId">The ID of the skill that is used before each shot, or -1 for none</param>
/// <param name="LoopTime">The number of shots</param>
/// <param name="IsKeepMode">Whether the robot shoots and the local player is the keeper</param>
public sealed record AutoKickConfig(int SkillId, int SkillLv, int LoopTime, bool IsKeepMode);
