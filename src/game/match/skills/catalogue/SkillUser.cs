namespace ZT4.Client;

/// <summary>Who used a skill, seen from this machine.</summary>
public enum SkillUser
{
	MyPlayer = 0,
	OppPlayer = 1,
}
