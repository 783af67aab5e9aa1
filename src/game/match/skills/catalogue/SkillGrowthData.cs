namespace ZT4.Client;

/// <summary>What one level of a skill is worth. Descriptions show the texts, such as "25%" or "3"; mechanisms reckon with them.</summary>
public sealed class SkillGrowthData
{
	public string param1 { get; init; } = "";
	public string param2 { get; init; } = "";
	public string param3 { get; init; } = "";
	public string param4 { get; init; } = "";
}
