namespace ZT4.Client;

/// <summary>The values of a skill at one level, such as "25%" or "3". They also appear in the skill's description.</summary>
public sealed class SkillGrowthData
{
	public string param1 { get; init; } = "";
	public string param2 { get; init; } = "";
	public string param3 { get; init; } = "";
	public string param4 { get; init; } = "";
}
