namespace ZT4.Client;

/// <summary>The result of putting a skill into a slot.</summary>
public enum SkillOperate
{
	AddSkillFailed = 0,
	AddSkillSuccessed = 1,
}
