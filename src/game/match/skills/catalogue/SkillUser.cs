namespace ZT4.Client;

/// <summary>Which player used a skill, from the local client's point of view.</summary>
public enum SkillUser
{
	MyPlayer = 0,
	OppPlayer = 1,
}
