namespace ZT4.Client;

/// <summary>What a run of automatic shots does.</summary>
/// <param name="SkillId">used before each shot; -1 for none</param>
/// <param name="LoopTime">number of shots</param>
/// <param name="IsKeepMode">the robot shoots at me</param>
public sealed record AutoKickConfig(int SkillId, int SkillLv, int LoopTime, bool IsKeepMode);
